#pragma once

#include "educational/framework/items/animal.h"
#include "educational/shapes/sizes/size_item.h"

namespace lumo::Educational::Shapes::Sizes {

// Template "SizeBowl": a bowl of glass, in which food or water stands as high as its size id says.
class Item_Bowl : public ItemSizesComparable {
  FIELDS(ItemSizesComparable, _waterContentGO, _foodContentGO, _boneContentGO, _contentRenderer, _fillTR, _petPlace,
         _foodParticle, _waterParticle, _foodFillParticle, _waterFillParticle, _waterMinY, _foodMinY, _bowlBlue,
         _bowlRed)
  void FillBowlFood(float fillTime, Ease ease);
  void FillBowlWater(float fillTime, Ease ease);
  void ShowWater();  // at once
  void DrainBowlFood(float time, Ease ease);
  void DrainBowlWater(float time, Ease ease);
  void RepaintBowl(bool forWater);
  void ResetBowl();
  void ShowCorrect() override;  // a bowl that swelled would seem to hold more
  void StopParticles();
  const Ref<Transform>& GetFillTr() const { return _fillTR; }
  Vec3 PetPlace() const { return _petPlace->Position(); }  // from there a pet reaches into it

  Ref<Transform> _waterContentGO, _foodContentGO;  // each lies where its surface is

 private:
  float WaterLevel() const;
  float Level(Vec2 ofSmall, Vec2 ofBig) const;  // each from, to

  Ref<SceneObject> _boneContentGO;
  Ref<SpriteRenderer> _contentRenderer;
  Ref<Transform> _fillTR, _petPlace;
  Ref<ItemParticleSystem> _foodParticle, _waterParticle, _foodFillParticle, _waterFillParticle;
  float _waterMinY = -1.11f, _foodMinY = -1.83f;
  Color _bowlBlue, _bowlRed;
};

void HopTo(const Ref<Item_Animal>& pet, Vec3 place);
void FinishMeal(const Ref<Item_Animal>& pet);

}  // namespace lumo::Educational::Shapes::Sizes
