/*
 * Gives the tests of screens a common check: Look waits for a screen to settle, then tests that
 * its buttons can be reached and its labels can be read, and LookAndPress goes on to the next one.
 */
#pragma once

#include "parent.h"

namespace lumo {

// A walk through screens in one language and one width. With LUMO_PICTURES=folder it leaves a picture of each there.
class Looks : public testing::TestWithParam<std::tuple<std::string, int>>, protected Parent {
 protected:
  Looks() : Parent(Options()) {}
  static AppOptions Options() {
    AppOptions options = Player::Quiet();
    options.width = std::get<1>(GetParam());
    options.height = 540;
    // Being set is enough to switch drawing on; the value matters only as the folder.
    options.draws = std::getenv("LUMO_PICTURES");
    return options;
  }

  void Look(const std::string& name) {
    player.Wait(0.4f);
    Rect screen = Camera::Main()->View();
    for (auto& button : FindAll<ButtonScale>()) {
      Rect area = RectOf(*button)->WorldRect();
      bool scrolls = static_cast<bool>(button->GetInParents<ScrollView>());
      // What lies in a scroll view may be off the screen, as it can be scrolled to.
      EXPECT_TRUE(scrolls || (screen.Contains(area.Min()) && screen.Contains(area.Max())))
          << name << ": " << button->Name();
    }
    for (auto& label : FindAll<Label>()) {
      if (label->text.empty() || !RectOf(*label)) continue;
      Vec2 spare = LocalRectOf(*label).Size() - label->TextSize();
      // A text that still begins like a key has found no translation.
      EXPECT_FALSE(label->text.starts_with("TEXT_")) << name << ": " << label->text;
      // Up to 0.05 units too much is let pass.
      EXPECT_TRUE(spare.x > -0.05f && spare.y > -0.05f) << name << ": " << label->text << " doesn't fit";
      EXPECT_GE(label->ShownFontSize(), 0.38f) << name << ": " << label->text;
    }
    auto [language, width] = GetParam();
    if (const char* folder = std::getenv("LUMO_PICTURES"))
      player.SavePicture(StringUtils::Fill("{0}/{1}-{2}-{3}.png", {folder, name, language, std::to_string(width)}));
  }
  void LookAndPress(const std::string& name, const std::string& button) {
    Look(name);
    Press(button);
  }
};

}  // namespace lumo
