#pragma once

#include "pets/pet_figure.h"

namespace lumo::Pets {

// For those who add clothes: tries all of a data asset's on a pet, and names the first that it doesn't have.
class PetsContentTest : public Component {
  FIELDS(Component, _figure, _yardData, _parallaxData)
  METHODS(Component, TestYard, TestParallax)
  Ref<PetFigure> _figure;
  Ref<Pets_Yard_Scriptable> _yardData;
  Ref<PetsParallaxScriptable> _parallaxData;

  void TestYard();
  void TestParallax();  // on each pet of the train

 private:
  bool TryOn(const std::vector<ContentClothes>& groups);
  bool TryOn(SlotType type, const std::string& id);
};

}  // namespace lumo::Pets
