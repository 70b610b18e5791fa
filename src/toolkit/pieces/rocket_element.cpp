#include "toolkit/pieces/rocket_element.h"

#include "framework/ui/utils.h"

namespace lumo {

REGISTER_TYPE(RocketAdventure::ElementData)
REGISTER_TYPE(RocketAdventure::ItemObject)

std::string RocketAdventure::ItemObject::GetSoundName() const {
  return arraySounds.empty() ? "" : Utils::GetRandomElement(arraySounds);
}

}  // namespace lumo
