#include <gtest/gtest.h>

#include "engine/draw/draw_list.h"
#include "engine/player/player.h"
#include "framework/core/manager_time.h"
#include "toolkit/education/click_detector.h"
#include "toolkit/education/item_interactable.h"
#include "toolkit/education/lobby_data.h"
#include "toolkit/painting/game_utility.h"

namespace lumo {

class EducationTest : public testing::Test {
 protected:
  Player player;
};

TEST_F(EducationTest, AnItemFollowsItsFingerAndGoesHome) {
  ASSERT_TRUE(player.LoadScene("Items"));
  auto item = FindFirst<ItemInteractable>();
  auto shape = FindObject("Shape")->Get<SpriteRenderer>(), outline = FindObject("Outline")->Get<SpriteRenderer>();
  std::string events;
  item->onDragStart.Add([&] { events += "start "; });
  item->onDragEnd.Add([&] { events += "end "; });
  player.Wait(0.1f);
  EXPECT_EQ(item->GetStartingPosition(), Vec3(2, 0, 3)) << "within its parent";

  player.Press({2, 0});
  player.MoveTo({2.5f, 0});
  player.MoveTo({-3, 2});
  player.Step(2);
  EXPECT_TRUE(FindObject("Glow"));
  EXPECT_EQ(std::pair(shape->order, outline->order), std::pair(20, 19));
  const Vec2 grabbed = Vec2(item->Position()) - Vec2{-3, 2};
  EXPECT_GT(grabbed.x, 0.4f) << "it keeps the distance at which it was taken";
  EXPECT_EQ(item->Position().z, 0);
  player.Release();
  player.Step(2);
  EXPECT_FALSE(FindObject("Glow"));
  EXPECT_EQ(events, "start end ");

  item->ResetPosition(0.3f, true, [&] { events += "home"; });
  player.Wait(0.4f);
  EXPECT_TRUE(item->IsAtStartingPosition(true));
  EXPECT_FALSE(item->IsAtStartingPosition(false));

  item->SetDragEnabled(false);
  player.Drag(Vec2(item->Position()), Vec2{0, 5});
  EXPECT_EQ(events, "start end home");
  EXPECT_TRUE(item->IsAtStartingPosition(true));

  double start = Time::Now(), above = 0, landed = 0;
  item->MoveToLocationWithJump(
      {0, 0}, 2, 1, true, [&] { landed = Time::Now() - start; },
      [&] {
        above = Time::Now() - start;
        EXPECT_EQ(item->transform->LocalPosition(), Vec3(0, 2));
      });
  player.Wait(1.1f);
  EXPECT_NEAR(above, 0.5, 0.04);
  EXPECT_NEAR(landed, 1, 0.05);
  EXPECT_EQ(item->transform->LocalPosition(), Vec3(0, 0));
}

class TapCard : public Clickable {};

TEST_F(EducationTest, EachNewFingerIsToldWhatItHits) {
  ASSERT_TRUE(player.LoadScene("Items"));
  for (float x : {-5.0f, -8.0f}) {
    auto card = SceneObject::Create(x == -5 ? "Near" : "Far");
    card->transform->SetPosition(Vec3(x, 0));
    card->Add<BoxCollider>();
    card->Add<TapCard>();
  }
  auto detector = SceneObject::Create("Detector")->Add<ClickDetector>();
  std::vector<std::string> hits;
  detector->ClickDetectedEvent.Add([&](Ref<Clickable> hit) { hits.push_back(hit ? hit->Name() : "nothing"); });
  auto tapBoth = [&] {
    player.Press({-5, 0}, 0);
    player.Press({-8, 0}, 1);
    player.Step(2);
    player.Release(0);
    player.Release(1);
    player.Step(2);
  };
  tapBoth();
  EXPECT_TRUE(hits.empty());
  detector->SetClickEnabled(true);
  tapBoth();
  player.Tap(Vec2{3, 0});  // an item to drag is none to tap
  EXPECT_EQ(hits, (std::vector<std::string>{"Near", "Far", "nothing"}));
}

TEST_F(EducationTest, StartDataIsLoadedOnceAndKeptAsAsked) {
  auto data = std::make_shared<LobbyData>();
  auto receiver = SceneObject::Create("Lobby");
  int calls = 0;
  auto load = [&] {
    ManagerTime::Delay(data->LoadEducationGameStartData(receiver, [&](std::shared_ptr<LobbyData>) { ++calls; }));
  };

  data->AssetReference = "NoSuchGame";
  load();
  player.Wait(0.2f);
  EXPECT_EQ(data->DataLoadStatus, DataLoadStatus::Failed);
  EXPECT_EQ(calls, 1) << "told, too";

  data->AssetReference = "TestStart";
  load();
  load();
  data->UnloadLoadedAssets(true);
  EXPECT_EQ(data->DataLoadStatus, DataLoadStatus::Started) << "what is on its way is left alone";
  player.Wait(0.2f);
  EXPECT_EQ(calls, 3);
  ASSERT_TRUE(data->RuntimeAsset);
  EXPECT_EQ(data->RuntimeAsset->GameName, "Shapes");
  load();
  EXPECT_EQ(calls, 4) << "at once";

  data->PreloadAssets = true;
  data->UnloadLoadedAssets(false);
  EXPECT_TRUE(data->RuntimeAsset);
  data->UnloadLoadedAssets(true);
  EXPECT_FALSE(data->RuntimeAsset);

  load();
  ManagerTime::StopRoutines();  // as the end of a game does
  player.Wait(0.2f);
  EXPECT_EQ(data->DataLoadStatus, DataLoadStatus::Successfull);
  load();
  EXPECT_EQ(calls, 5) << "the load ended all the same";
}

TEST_F(EducationTest, ContentListsTheGamesOfALobby) {
  std::vector<std::shared_ptr<LobbyData>> games, copy;
  ReadContext context;
  ValueCodec<decltype(games)>::Read(games, Data::Parse(R"([{"GameName": "Shapes", "PreloadAssets": true}, null])"),
                                    context);
  ASSERT_EQ(games.size(), 2u);
  EXPECT_TRUE(games[0]->PreloadAssets);
  EXPECT_FALSE(games[1]);
  ValueCodec<decltype(games)>::Copy(copy, games, CopyContext());
  games[0]->GameName = "Letters";
  EXPECT_EQ(copy.at(0)->GameName, "Shapes");
}

TEST_F(EducationTest, SquaresToPaintWith) {
  Ref<Mesh> shared = GameUtility::GenerateMesh(0.5f, false);
  Ref<Mesh> own = GameUtility::GenerateMesh(1, true);
  EXPECT_EQ(GameUtility::GenerateMesh(2, false), shared);
  EXPECT_NE(own, shared);
  EXPECT_EQ(own->vertices[0], Vec3(-1, -1));
  EXPECT_EQ(shared->vertices[3], Vec3(2, 2));
  EXPECT_EQ(GameUtility::whiteTexture(), GameUtility::whiteTexture());

  struct Recorder : DrawList {
    std::vector<Vertex> drawn;
    void Triangles(const Texture*, const Vertex* vertices, size_t, const uint16_t* indices, size_t count) override {
      for (size_t i = 0; i < count; ++i) drawn.push_back(vertices[indices[i]]);
    }
  } list;
  auto object = SceneObject::Create("Square");
  EXPECT_FALSE(GameUtility::GetRenderer(object));
  EXPECT_EQ(player.infos.back(), "Renderer Not Attached To a Gameobject: Square");
  auto renderer = object->Add<MeshRenderer>();
  renderer->mesh = shared;
  renderer->texture = GameUtility::whiteTexture();
  object->transform->SetPosition(Vec3(10, 0));
  EXPECT_EQ(GameUtility::GetRenderer(object)->WorldBounds(), (Rect{8, -2, 4, 4}));
  renderer->Draw(list);
  ASSERT_EQ(list.drawn.size(), 6u);
  EXPECT_EQ(list.drawn[1].position, Vec2(8, 2)) << "upper left";
  EXPECT_EQ(list.drawn[1].uv, (Vec2{0, 0})) << "of the picture, too";

  for (auto [mask, layer] : {std::pair(512, 9), {6, 2}, {1, 0}, {1 << 31, 31}}) {
    GameUtility::SetLayer(object, mask);
    EXPECT_EQ(object->layer, layer);
  }
  auto camera = SceneObject::Create("Camera")->Add<Camera>();
  Rect onScreen = GameUtility::GetRectFromBound({{0, 0}, {1, 7.68f}}, camera);
  EXPECT_NEAR(onScreen.height, static_cast<float>(Screen::Height()), 0.01f);
  EXPECT_NEAR(onScreen.x + onScreen.width / 2, static_cast<float>(Screen::Width()) / 2, 0.01f);
}

}  // namespace lumo
