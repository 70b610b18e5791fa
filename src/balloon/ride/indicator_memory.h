#pragma once

#include "balloon/content/ride_data.h"

// Aids for the developers' scenes; no ride uses them.

namespace lumo::BalloonAdventure {

struct DataMemory {
  std::vector<std::string> _colors, _letters, _numbers, _shapes;  // ids of elements
  std::string _levelId;                                           // which of the lists is meant
  RECORD(_colors, _letters, _numbers, _shapes, _levelId)

  const std::vector<std::string>& BalloonIds() const;
};

// Remembers popped balloons, oldest first.
class IndicatorMemory : public Component {
  FIELDS(Component)
  struct Blown {
    Ref<Sprite> sprite;  // what it carried; for a colour, the balloon itself
    Color color;
    std::string sound;
  };

  void Init(std::string mainBalloonType, const DataMemory& levelMemory, const Elements& level,
            const Ref<Sprite>& valueBalloonSprite);
  void AddInMemory(const Ref<Sprite>& spriteBody, const Ref<Sprite>& spriteIcon, Color colorBody, std::string sound);
  void ClearMemory(int excludeCount);  // 1 keeps the last two, 2 the last one, any other none
  const std::vector<Blown>& BlownBalloons() const { return _blown; }
  static Color GetFromColorType(ColorType colorType);

 private:
  std::string _mainBalloonType;
  std::vector<Blown> _blown;
};

class FPSCounter : public Component {
  FIELDS(Component, text_counter, averageFrameCount, toggleCounter)
  METHODS(Component, Trigger_ToggleCounter)
  void Trigger_ToggleCounter();
  void OnUpdate() override;

 private:
  Ref<Label> text_counter;
  int averageFrameCount = 30;
  Ref<SceneObject> toggleCounter;  // shown and hidden with it
  std::vector<float> _arrayFrameTimes;
};

}  // namespace lumo::BalloonAdventure
