#pragma once

#include "framework/ui/buttons/button_scale.h"
#include "toolkit/catalogue/module_view_data.h"

namespace lumo {

enum class StartAxis { Horizontal = 0, Vertical = 1 };

// One game's tile.
class ItemCategoryElement : public Component {
  FIELDS(Component, _itemCategoryImage, _confettiEffect, _itemButton, _animationEase, _animationDuration, _punchScale,
         _vibrato)
  Callback<const ModuleViewStartData&> ElementClickEvent;
  void Init(const Ref<ModuleViewGameData>& game, const Ref<ModuleViewData>& module);
  void PlayClickEffect();
  void StopAnimations();
  const Ref<ModuleViewGameData>& GamesViewData() const { return _gamesViewData; }

 private:
  void OnElementClick();

  Ref<Image> _itemCategoryImage;
  Ref<ParticleSystem> _confettiEffect;
  Ref<ButtonScale> _itemButton;
  Ease _animationEase = Ease::Linear;
  float _animationDuration = 0.15f, _punchScale = 0.1f;
  int _vibrato = 1;
  Ref<ModuleViewData> _moduleViewData;
  Ref<ModuleViewGameData> _gamesViewData;
  Vec2 _startScale{1, 1};
};

// Three rows of five tiles, as large as their parent lets them be; on a tall screen the rows lie further apart. Those
// without a game are hidden.
class GameCategoryPanel : public Component {
  FIELDS(Component, _arrayItemCategory)
  static constexpr size_t kRows = 3, kColumns = 5;
  Callback<const IModuleViewStartData&> StartModuleGameEvent;

  void Init(StartAxis startAxis, const Ref<ModuleViewData>& module);
  void Hide();
  void DoAnimationScale();  // the tiles come in one after the other

  void OnWake() override { _rowSpacing = Get<LayoutGroup>()->spacing.y; }
  void OnEnable() override { StartRoutine(NudgeNowAndThen()); }
  void OnDisable() override { Hide(); }
  void OnLateUpdate() override;

 private:
  Routine NudgeNowAndThen();

  std::vector<Ref<ItemCategoryElement>> _arrayItemCategory;  // row by row
  std::vector<Ref<ItemCategoryElement>> _shownTiles;         // in the order of their games
  float _rowSpacing = 0;
};

}  // namespace lumo
