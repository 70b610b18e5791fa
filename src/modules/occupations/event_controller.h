#pragma once

#include "engine/engine.h"

namespace lumo {
class ItemAudioSource;
class VfxObject;
}  // namespace lumo

namespace lumo::Occupations {

class CharacterSceneObject;
enum class CharacterType;
enum class VfxName;
enum class CharacterReactionType { Unidentified, Greeting, Farewell, Gratitute, WrongAnswer, Wow, End };

// A set of listeners, each one method of one object. With a Result it is a request, which gathers their answers.
template <class Result, class... Args>
class BusEvent {
 public:
  template <class C>
  void AddListener(C* owner, Result (C::*method)(Args...)) {
    RemoveListener(owner, method);
    _listeners.push_back({owner, MethodId::Of(method), std::bind_front(method, owner)});
  }
  template <class C>
  void RemoveListener(C* owner, Result (C::*method)(Args...)) {
    std::erase_if(_listeners, [&](auto& each) { return each.owner.Raw() == owner && each.id == MethodId::Of(method); });
  }

  template <class C>
  void Listen(bool listens, C* owner, Result (C::*method)(Args...)) {
    listens ? AddListener(owner, method) : RemoveListener(owner, method);
  }

  // Calls those who listened when it began.
  auto TriggerEvent(Args... args) const {
    std::vector<Listener> listeners = _listeners;
    if constexpr (std::is_void_v<Result>) {
      for (auto& each : listeners)
        if (each.owner) each.call(args...);
    } else {
      std::vector<Result> answers;
      for (auto& each : listeners)
        if (each.owner) answers.push_back(each.call(args...));
      return answers;
    }
  }

 private:
  struct Listener {
    Ref<Object> owner;
    MethodId id;
    std::function<Result(Args...)> call;
  };
  std::vector<Listener> _listeners;
};

// What the module's scenes and services tell each other. A component listens while it is enabled.
struct EventController {
  static inline PerRun<BusEvent<void, const std::string&, float>> OnPlaySfxRequest, OnItemClickSfxRequest,
      OnPlaySfxParallelRequest;  // name and volume
  static inline PerRun<BusEvent<void, CharacterType>> OnCharacterIntroSfxRequest, OnCharacterDscrptnSfxRequest;
  static inline PerRun<BusEvent<void, CharacterReactionType>> OnReactionSfxRequest;
  static inline PerRun<BusEvent<Ref<ItemAudioSource>, const std::string&>> OnRequestParallelSfxLoop;
  static inline PerRun<BusEvent<Ref<VfxObject>, VfxName>> OnRequestVfx;
  static inline PerRun<BusEvent<void, float>> OnIntroLeftXCalculated, OnIntroRightXCalculated;  // the row's ends
  static inline PerRun<BusEvent<void>> OnCharacterEnteredScene, OnObjectsCreationCompleted;
  static inline PerRun<BusEvent<void, CharacterSceneObject&>> OnClickedOnObject;
  static inline PerRun<BusEvent<void>> OnSelectedObjectDscrptnFinished;
  static inline PerRun<BusEvent<void, int>> OnPlaySceneObjectsCreated;
  static inline PerRun<BusEvent<void>> OnPlaySceneObjectPlacedCorrectly, OnPlaySceneObjectPlacedWrong;
  static inline PerRun<BusEvent<void, float>> OnPlaySceneWinHideUi;  // seconds
};

}  // namespace lumo::Occupations
