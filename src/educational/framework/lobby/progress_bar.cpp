#include "educational/framework/lobby/progress_bar.h"

#include "framework/ui/utils.h"

namespace lumo::Educational {

REGISTER_TYPE(ItemBulletProgressBar)
REGISTER_TYPE(BulletProgressBar)

void BulletProgressBar::SetProgress(int currentCount, int maxCount) {
  SetShown(true);
  Utils::DestroyChildren(GO_Content->transform);
  for (int round = 1; round <= maxCount; ++round)
    Copy(itemBulletProgressBar, GO_Content->transform)->SetIsActive(round < currentCount);
}

void BulletProgressBar::LightAll() {
  for (auto& bullet : GO_Content->transform->GetAllInChildren<ItemBulletProgressBar>()) bullet->SetIsActive(true);
}

}  // namespace lumo::Educational
