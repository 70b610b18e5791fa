/*
 * Fills a dropdown with an experiment's variants and stores the row a tester picks.
 */
#include "framework/unused/experiment_debugger.h"

namespace lumo {

REGISTER_TYPE(ExperimentEntry)
REGISTER_TYPE(ExperimentDebugger)

void ExperimentEntry::DrawExperiment(const Ref<ExperimentBase>& objectToDraw) {
  _experimentName = objectToDraw->ExperimentName();
  _nameLabel->text = _experimentName;
  _options->options.clear();
  for (auto& variant : objectToDraw->VariantList()) _options->options.push_back(variant.VariantID());
  // The options must be filled first, since the index refers to them.
  _options->SetValue(objectToDraw->ActiveBaseVariant().Index(), false);
  _options->onChanged.Set(this, &ExperimentEntry::Choose);
}

void ExperimentEntry::Choose(int index) {
  // What is stored is the row number, so it depends on the order of VariantList.
  Preferences::SetInt(_experimentName, index);
  Preferences::Delete(_experimentName + "_activation_state");
  Preferences::Save();
}

}  // namespace lumo
