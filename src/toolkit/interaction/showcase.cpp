#include "toolkit/interaction/showcase.h"

#include "toolkit/sequencing/tween_actions.h"

namespace lumo {

REGISTER_TYPE(VisualObject_Showcase)
REGISTER_TYPE(DragGameStage_Showcase)
REGISTER_TYPE(TapGameStage_Showcase)
REGISTER_TYPE(GameInteractions_Showcase)

void VisualObject_Showcase::SetData(const std::string& itemID) {
  SetActive(true);
  _interactableItem->ItemID = itemID;
}

void VisualObject_Showcase::SetExtraData(Vec3 toPoint, bool usePoint) {
  _toPoint = toPoint;
  _usePoint = usePoint;
}

void VisualObject_Showcase::PlayTowardsPoint(const std::string& clip, Callback<> callback, bool anim) {
  auto retarget = [this](Ref<AnimationAction> action) {
    Ref<Anim_MoveTo> move = action.As<Anim_MoveTo>();
    if (move && std::exchange(_usePoint, false)) move->SetToPoint(_toPoint);
  };
  _lumoAnimator->Play(clip, anim, std::move(callback), {this, retarget});
}

void GameStageBase_Showcase::Init() {
  _interactionController->Reset();
  _interactionController->ActionEvent.Add(this, &GameStageBase_Showcase::OnAction);
}

void GameStageBase_Showcase::SetData(const std::vector<std::string>&, int correctCount) {
  _interactionController->Reset();
  _interactionController->SetData(correctCount);
  Reset();
}

void GameStageBase_Showcase::Show(Callback<> callbackDone) {
  auto open = [this, callbackDone] {
    _interactionController->Reset();
    callbackDone();
  };
  _lumoAnimator->Play(ANIM_SHOW, true, {this, open});
}

void GameStageBase_Showcase::OnAction(Message message, Item item, Item target) {
  if (message == Message::CORRECT) {
    VisualOf(item)->Correct({this, [=, this] { _interactionController->Correct(item, target); }}, true);
  } else if (message == Message::WRONG) {
    VisualOf(item)->Wrong({this, [=, this] { _interactionController->Wrong(item, target); }}, true);
  } else if (message == Message::FINISH) {
    Finish({this, [this] { OnCompleteEvent.Raise(); }});
  }
}

void DragGameStage_Showcase::SetData(const std::vector<std::string>& dataArray, int correctCount) {
  GameStageBase_Showcase::SetData(dataArray, correctCount);
  auto controller = _interactionController.As<LumoInteractions::DragController>();
  for (size_t i = 0; i < dataArray.size(); ++i) {
    VisualOf(controller->DragItemList.at(i))->SetData(dataArray[i]);
    VisualOf(controller->DragTargetItemList.at(i))->SetData(dataArray[i]);
  }
}

void DragGameStage_Showcase::OnAction(Message message, Item item, Item target) {
  Ref<VisualObject_Showcase> visual = VisualOf(item), targetVisual = VisualOf(target);
  if (message == Message::DRAG_BEGIN) visual->DragBegin();
  if (message == Message::HIGHLIGHT || message == Message::HIGHLIGHT_OFF) {
    for (auto& each : {visual, targetVisual}) {
      if (!each) continue;
      message == Message::HIGHLIGHT ? each->Highlight() : each->Highlight_Off();
    }
  }
  if (message == Message::CORRECT) {
    visual->SetExtraData(target.As<LumoInteractions::DragTargetItemBase>()->TargetPoint(), true);
    targetVisual->Correct(nullptr, true);
  }
  GameStageBase_Showcase::OnAction(message, item, target);
}

void TapGameStage_Showcase::SetData(const std::vector<std::string>& dataArray, int correctCount) {
  GameStageBase_Showcase::SetData(dataArray, correctCount);
  auto controller = _interactionController.As<LumoInteractions::TapController>();
  for (size_t i = 0; i < dataArray.size(); ++i) VisualOf(controller->TapItemsList.at(i))->SetData(dataArray[i]);
}

void GameInteractions_Showcase::OnFirstFrame() {
  for (auto& stage : _stageList) {
    stage->Init();
    stage->Reset();
  }
  StartRound();
}

void GameInteractions_Showcase::StartRound() {
  auto stage = std::ranges::find_if(_stageList, [](auto& each) { return each->StageName == "Default"; });
  _currentStage = stage == _stageList.end() ? _stageList.at(0) : *stage;
  _currentStage->SetData({"a", "b", "c"}, 3);
  _currentStage->Show(nullptr);
}

}  // namespace lumo
