/*
 * Checks that pictures from a server are kept and later cleaned up, and that a texture loaded by
 * address gets into a material. The first test runs a local server, whose list of requests shows
 * when a picture came from the cache. The second needs no server and sends one swapper through the
 * loader twice.
 */
#include <gmock/gmock.h>

#include "engine/player/player.h"
#include "framework/unused/addressable_texture_loader.h"
#include "framework/unused/manager_server_loader.h"
#include "moody_server.h"

namespace lumo {

using testing::ElementsAre;

// One red pixel.
static const std::string kPng = [] {
  const unsigned char bytes[] = {0x89, 'P',  'N',  'G',  '\r', '\n', 0x1a, '\n', 0,   0,    0,    13,   'I',  'H',
                                 'D',  'R',  0,    0,    0,    1,    0,    0,    0,   1,    8,    2,    0,    0,
                                 0,    0x90, 0x77, 0x53, 0xde, 0,    0,    0,    12,  'I',  'D',  'A',  'T',  8,
                                 0xd7, 0x63, 0xf8, 0xcf, 0xc0, 0,    0,    3,    1,   1,    0,    0x18, 0xdd, 0x8d,
                                 0xb0, 0,    0,    0,    0,    'I',  'E',  'N',  'D', 0xae, 0x42, 0x60, 0x82};
  return std::string(reinterpret_cast<const char*>(bytes), sizeof bytes);
}();

TEST(DownloadedPictures, AreFetchedOnceAndGoWhenUnused) {
  Player player;
  MoodyServer server;
  server.pages = {{"/cat.png", {kPng}}, {"/odd.png", {"no picture"}}};
  Ref<ManagerServerLoader> loader = SceneObject::Create("Pictures")->Add<ManagerServerLoader>();
  loader->rootUrl = server.Url();
  // Gives one word per answer, so a callback that came twice would show as "picturepicture". The
  // answer has to arrive within the three frames, because the callback writes to a local string.
  auto load = [&](const std::string& name, bool again = false) {
    std::string answers;
    ManagerServerLoader::LoadImage(name, again, [&](RequestStatus status, Ref<Texture> texture) {
      answers += status == RequestStatus::Success && texture->width == 1 ? "picture" : texture ? "?" : "none";
    });
    player.Step(3);
    return answers;
  };
  EXPECT_EQ(load("cat"), "picture");
  EXPECT_EQ(load("cat"), "picture");
  EXPECT_THAT(server.Paths(), ElementsAre("/cat.png"));
  // Asking again goes past the kept copy, which makes this the second request.
  EXPECT_EQ(load("cat", true), "picture");
  EXPECT_EQ(server.requests.size(), 2);
  EXPECT_EQ(load("odd"), "none");
  EXPECT_EQ(load("dog"), "none");
  EXPECT_FALSE(Files::Exists("odd.png")) << "only pictures are kept";
  // The failed "odd" and "dog" have entries too, next to "cat".
  EXPECT_EQ(ManagerServerLoader::dataCache().Count(), 3);

  DataCache older("imageDataCache");
  older.UpdateLoadData();
  // Clean-up draws its line at three days: "cat" is one second older than that and goes, "dog" is
  // a minute younger and stays.
  older.UpdateTime("cat", DateTime::Now().PlusSeconds(-3 * 86400 - 1));
  older.UpdateTime("dog", DateTime::Now().PlusSeconds(-3 * 86400 + 60));
  // A new loader takes over, so that the clean-up goes by the changed times.
  Destroy(loader->object);
  SceneObject::Create("Pictures")->Add<ManagerServerLoader>();
  ManagerServerLoader::CleanUpUnusedTextures();
  EXPECT_EQ(ManagerServerLoader::dataCache().Count(), 2);
  EXPECT_EQ(ManagerServerLoader::dataCache()[0].fileName, "odd");
  EXPECT_FALSE(Files::Exists("cat.png"));
}

TEST(SmallerTextures, TakeThePlaceOfLargeOnes) {
  Player player;
  auto material = MakeAsset<Material>(R"({"type": "Material"})");
  Ref<AddressableTextureSwapper> swapper = SceneObject::Create("Swapper")->Add<AddressableTextureSwapper>();
  swapper->_textureMaterialList = {material};
  // A missing address must leave the material empty and must not keep the same swapper from
  // loading the next one.
  for (std::string address : {"missing", "pictures/teddy"}) {
    swapper->_lowResTextureAsset = address;
    AddressableTextureLoader::GetInstance()->LoadAddressableTextureFrom(swapper);
    player.Step(3);
    EXPECT_EQ(material->textures.size(), address == "missing" ? 0 : 1);
  }
  EXPECT_EQ(material->GetTexture(), Assets::Find<Sprite>("teddy")->texture);
}

}  // namespace lumo
