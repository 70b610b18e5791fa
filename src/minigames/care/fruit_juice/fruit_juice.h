#pragma once

#include "minigames/care/fruit_juice/customers.h"

namespace lumo::Care {

// Four children each think of three or four fruits. These go from the fridge into the blender, its button makes the
// juice, and the juice fills the child's glass. In the end each child has one before it.
class Minigame_FruitJuice : public MiniGameBase {
  FIELDS(MiniGameBase, SC_TitleText, SC_ProgressIndicator, _glass, _blender, _table, _fridge, _fruits, _children,
         _messageBox, _smokeParticles, _toast, _playBgMusic)
  Ref<TextTitleAnimator> SC_TitleText;
  Ref<ProgressIndicator> SC_ProgressIndicator;
  Ref<ItemGlass_FruitJuice> _glass;
  Ref<ItemBlender_FruitJuice> _blender;
  Ref<Transform> _table, _fridge;
  Fruits _fruits;  // the scene has them on the places of the fridge
  std::vector<Ref<ItemChild_FruitJuice>> _children;
  Ref<ItemMessageBox_FruitJuice> _messageBox;
  Ref<ParticleElement> _smokeParticles;
  std::vector<Ref<Transform>> _toast;  // at the party, a juice stands beside each child
  bool _playBgMusic = true;

  void OnWake() override {}  // its Init needs the whole scene, and comes in the first frame
  void Init() override;
  void OnFirstFrame() override;
  const Fruits& DemandedFruits() const { return _demandedFruits; }

 private:
  Routine RunStartup();
  Routine BuildKitchen();
  Routine TakeOrder(bool isFirst);
  Routine MakeJuice(bool isLast);
  Routine Serve(size_t order);
  Routine EmplaceFruitsInFridge();
  void BlenderReported(std::string message, Ref<ItemPlaceBase>);
  Fruits AliveFruits() const;
  void ShowHint();

  Fruits _demandedFruits;
  Ref<ItemChild_FruitJuice> _currentChild;
  std::vector<Vec2> _fruitPlaces;
  size_t _fruitsRecievedCount = 0;
};

}  // namespace lumo::Care
