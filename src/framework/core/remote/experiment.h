/*
 * Assigns this installation a variant by weight and keeps to it. The first request draws a place
 * in the list and stores it under the experiment's name; later runs read it back. Within a run the
 * result is cached and announced once through the static event. Only the place is stored, so
 * reordering or removing variants changes what an earlier draw stands for. Name and variants have
 * to be set before the first request.
 */
#pragma once

#include "engine/engine.h"

namespace lumo {

class Variant {
 public:
  Variant() = default;
  Variant(float probability, std::string name) : _name(std::move(name)), _probability(probability) {}
  const std::string& VariantID() const { return _name; }
  float Probability() const { return _probability; }  // its weight among all
  int Index() const { return _index; }
  void SetIndex(int index) { _index = index; }
  // The index is left out, as Renumber derives it from the place in the list.
  RECORD(_name, _probability)

 private:
  std::string _name;
  float _probability = 0;
  int _index = 0;
};

class ExperimentBase : public DataAsset {
  FIELDS(DataAsset, _experimentName)
  static inline Event<Ref<ExperimentBase>>
      OnExperimentRegister;  // its variant was asked for, for the first time in this run
  const std::string& ExperimentName() const { return _experimentName; }
  bool IsStarted() const { return Preferences::Has(_experimentName); }  // on this installation
  virtual const Variant& ActiveBaseVariant() = 0;
  virtual std::vector<Variant> VariantList() const = 0;

 protected:
  std::string _experimentName;  // also the key under which the drawn variant stays
  bool _isActiveVariantUpdated = false;
};

int DrawVariant(const std::vector<Variant>& variants);  // its place, by weight

// Gives each installation one of its variants for good. T derives from Variant.
template <class T>
class Experiment : public ExperimentBase {
  FIELDS(ExperimentBase, _variantList, _defaultExperiment)
  const T& ActiveVariant() { return GetActiveVariant(); }
  const T& DefaultVariant() const { return _defaultExperiment; }
  const Variant& ActiveBaseVariant() override { return GetActiveVariant(); }
  // Copies only the Variant part of each T, which is all that the draw needs.
  std::vector<Variant> VariantList() const override { return {_variantList.begin(), _variantList.end()}; }

  void AddVariant(const T& variant) {
    // An ID already in the list wins: the new variant is dropped, even if its weight differs.
    if (std::ranges::find(_variantList, variant.VariantID(), &T::VariantID) == _variantList.end())
      _variantList.push_back(variant);
    Renumber();
  }
  void RemoveVariant(const T& variant) {
    std::erase_if(_variantList, [&](auto& each) { return each.VariantID() == variant.VariantID(); });
    Renumber();
  }
  void Clear() { _variantList.clear(); }

 protected:
  void SetExperimentParameters(const std::string& experimentName, const T& defaultVariant) {
    _experimentName = experimentName;
    _defaultExperiment = defaultVariant;
  }
  const T& GetActiveVariant() {
    if (_isActiveVariantUpdated) return _activeExperiment;
    if (!IsStarted()) Preferences::SetInt(_experimentName, DrawVariant(VariantList()));
    Renumber();
    // A place that no longer exists, or the fallback of -1, which turns into a huge unsigned
    // number, fails the range check below and gives the default variant.
    size_t drawn = static_cast<size_t>(Preferences::GetInt(_experimentName, -1));
    _activeExperiment = drawn < _variantList.size() ? _variantList[drawn] : _defaultExperiment;
    // Set before the event, so that a listener asking for the variant gets the cached one instead
    // of raising the event again.
    _isActiveVariantUpdated = true;
    OnExperimentRegister.Raise(this);
    return _activeExperiment;
  }

 private:
  void Renumber() {
    for (size_t i = 0; i < _variantList.size(); ++i) _variantList[i].SetIndex(static_cast<int>(i));
  }
  std::vector<T> _variantList;
  T _defaultExperiment, _activeExperiment;
};

class SceneObjectVariant : public Variant {
  using Variant::Variant;
};

using SceneObjectExperiment = Experiment<SceneObjectVariant>;

}  // namespace lumo
