/*
 * Fills a grid of tiles from a module's game list, fits the grid to its parent and animates the
 * tiles. A tap travels from the tile's button through ElementClickEvent to the panel, which plays
 * the tile's effect and passes the start data on through StartModuleGameEvent. Init has to come
 * first, since it fills the list of shown tiles on which the nudging, the entrance and Hide all
 * work.
 */
#include "app/mini_games_lobby/game_category_panel.h"

namespace lumo {

REGISTER_TYPE(ItemCategoryElement)
REGISTER_TYPE(GameCategoryPanel)

void ItemCategoryElement::Init(const Ref<ModuleViewGameData>& game, const Ref<ModuleViewData>& module) {
  _gamesViewData = game;
  _moduleViewData = module;
  _startScale = transform->LocalScale();
  _itemCategoryImage->sprite = game->GameSprite();
  _itemButton->onClick.Set(this, &ItemCategoryElement::OnElementClick);
}

void ItemCategoryElement::OnElementClick() {
  ElementClickEvent(ModuleViewStartData(_gamesViewData, _moduleViewData, Vec3(_itemButton->position())));
}

void ItemCategoryElement::PlayClickEffect() {
  StopAnimations();
  _confettiEffect->Play();
  Tween::PunchScale(this, Vec3{1, 1, 1} * _punchScale,
                    {.duration = _animationDuration, .vibrato = _vibrato, .elasticity = 0})
      .SetEase(_animationEase);
}

void ItemCategoryElement::StopAnimations() {
  Tween::KillTarget(transform);
  // The kill comes first, or a running tween would overwrite the restored scale. A punch cut short
  // can leave the tile at any size, so the one noted in Init is put back.
  transform->SetLocalScale(Vec3(_startScale, 1));
}

void GameCategoryPanel::Init(StartAxis startAxis, const Ref<ModuleViewData>& module) {
  auto& games = module->ModuleViewGameDataList();
  for (size_t game = 0; game < kRows * kColumns; ++game) {
    // Tiles are stored row by row, so a vertical start has to translate: game 4 gets 5 * (4 % 3) +
    // 4 / 3 = 6, the second tile of the second row.
    size_t slot = startAxis == StartAxis::Vertical ? kColumns * (game % kRows) + game / kRows : game;
    Ref<ItemCategoryElement> tile = _arrayItemCategory.at(slot);
    tile->SetActive(game < games.size());
    if (game >= games.size()) continue;
    tile->Init(games[game], module);
    tile->ElementClickEvent = {this, [this, tile](const ModuleViewStartData& start) {
                                 tile->PlayClickEffect();
                                 StartModuleGameEvent(start);
                               }};
    _shownTiles.push_back(tile);
  }
}

void GameCategoryPanel::OnLateUpdate() {
  Vec2 room = LocalRectOf(*transform->Parent()).Size(), size = LocalRectOf(*this).Size();
  float scale = std::min(room.x / size.x, room.y / size.y);
  if (scale != transform->LocalScale().x) transform->SetLocalScale(scale);
  // Dividing by the scale gives the parent's height in the panel's own units. With 400 units
  // spare, each of the four shares adds 100 to the spacing noted on waking; adding to the current
  // spacing would make it grow every frame.
  float spare = room.y / scale - size.y;
  Get<LayoutGroup>()->spacing.y = _rowSpacing + spare / (kRows + 1);
}

void GameCategoryPanel::Hide() {
  StopRoutines();
  for (auto& tile : _shownTiles)
    if (tile) tile->StopAnimations();
}

Routine GameCategoryPanel::NudgeNowAndThen() {
  constexpr float pause = 5;
  while (true) {
    co_await Seconds(pause);
    // The wait stands before this check, so an empty panel still yields on each round instead of
    // spinning.
    if (_shownTiles.empty()) continue;
    Tween::PunchScale(Random::Element(_shownTiles), {0.1f, 0.1f, 0.1f},
                      {.duration = 0.5f, .vibrato = 1, .elasticity = 0})
        .SetLoops(2, LoopType::Yoyo);
  }
}

void GameCategoryPanel::DoAnimationScale() {
  float delay = 0.3f;
  for (auto& tile : _shownTiles) {
    Tween::KillTarget(tile->transform);
    tile->transform->SetLocalScale(0);
    Tween::Scale(tile, 1, 0.25f).SetDelay(delay).SetEase(Ease::OutSine);
    // Tile n starts after 0.3 + 0.08 * n seconds, counted from 0; the fifteenth starts at 1.42 and
    // is full size at 1.67.
    delay += 0.08f;
  }
}

}  // namespace lumo
