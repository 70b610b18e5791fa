#include "educational/maths/finish_screen.h"

namespace lumo::Educational::Maths {

REGISTER_TYPE(MathGames_FinishScreen)

void MathGames_FinishScreen::Activate() {
  ShowPanel(true);
  SC_BalloonSystem->Activate();
}

void MathGames_FinishScreen::Deactivate() {
  ShowPanel(false);
  SC_BalloonSystem->Hide(0);
}

void MathGames_FinishScreen::ShowPanel(bool shown) {
  TR_Content->SetActive(shown);
  for (auto& covered : arrayObjectsToDisableOnActivate) covered->SetActive(!shown);
}

}  // namespace lumo::Educational::Maths
