#pragma once

#include <deque>

#include "framework/core/cloud/cloud_dependency_resolver.h"

namespace lumo {

// Keeps the newest records while the cloud can't take them, then sends one a frame, oldest first.
template <class Logger, class Record>
class CloudQueueLogger : public Logger {
  FIELDS(Component, _maxStoredEventCount)
  int _maxStoredEventCount = 100;

  void RecordEvent(const std::shared_ptr<Record>& record) override {
    if (_isOpen && _waiting.empty()) return record->InvokeLog(*this);
    _waiting.push_back(record);
    if (_waiting.size() > static_cast<size_t>(_maxStoredEventCount)) _waiting.pop_front();
  }
  void StartLogging(bool available) { _isOpen = available; }
  void OnWake() override {
    CloudDependencyResolver::AddInitializationListener({this, &CloudQueueLogger::StartLogging}, true);
  }
  void OnUpdate() override {
    if (!_isOpen || _waiting.empty()) return;
    auto next = std::move(_waiting.front());
    _waiting.pop_front();
    next->InvokeLog(*this);
  }
  void OnDestroy() override {
    CloudDependencyResolver::RemoveInitializationListener({this, &CloudQueueLogger::StartLogging});
  }

 private:
  std::deque<std::shared_ptr<Record>> _waiting;
  bool _isOpen = false;
};

// Writes records to the platform log, at most twenty a second, when it is switched on.
template <class Logger, class Record>
class PlatformLogger : public Logger {
  FIELDS(Component, _enableLogging)
  bool _enableLogging = false;

  void RecordEvent(const std::shared_ptr<Record>& record) override {
    if (_enableLogging) _waiting.push_back(record);
  }
  void OnEnable() override {
    if (_enableLogging) this->CallRepeating(0, 0.05f, {this, &PlatformLogger::WriteNext});
  }
  void OnDisable() override { this->CancelCalls(); }

 private:
  void WriteNext() {
    if (_waiting.empty()) return;
    auto next = std::move(_waiting.front());
    _waiting.pop_front();
    next->InvokeLog(*this);
  }
  std::deque<std::shared_ptr<Record>> _waiting;
};

}  // namespace lumo
