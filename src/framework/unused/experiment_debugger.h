#pragma once

#include "framework/core/remote/experiment.h"

namespace lumo {

// One experiment on the testers' list: its name, and its variants to choose from. The choice holds from the next start
// on.
class ExperimentEntry : public Component {
  FIELDS(Component, _nameLabel, _options)
  Ref<Label> _nameLabel;
  Ref<Dropdown> _options;
  void DrawExperiment(const Ref<ExperimentBase>& objectToDraw);

 private:
  void Choose(int index);
  std::string _experimentName;
};

// Lists the experiments whose variant was asked for, for testers.
class ExperimentDebugger : public Component {
  FIELDS(Component, _entryTemplate, ContentTransformTR)
  Ref<ExperimentEntry> _entryTemplate;
  Ref<Transform> ContentTransformTR;
  void OnWake() override { ExperimentBase::OnExperimentRegister.Add(this, &ExperimentDebugger::AddEntry); }

 private:
  void AddEntry(Ref<ExperimentBase> experiment) {
    Copy(_entryTemplate, ContentTransformTR)->DrawExperiment(experiment);
  }
};

}  // namespace lumo
