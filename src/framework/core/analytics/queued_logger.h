#pragma once

#include <deque>

#include "framework/core/cloud/cloud_dependency_resolver.h"

namespace lumo {

// Keeps records and sends them one by one, oldest first.
template <class Logger, class Record>
class QueuedLogger : public Logger {
 protected:
  void Keep(const std::shared_ptr<Record>& record) { _waiting.push_back(record); }
  void SendNext() {
    if (_waiting.empty()) return;
    auto next = std::move(_waiting.front());
    _waiting.pop_front();
    Send(*next);
  }
  // A service that fails costs this record, and never the game that reported it.
  void Send(const Record& record) {
    try {
      record.InvokeLog(*this);
    } catch (const std::exception& error) {
      lumo::Log::Error(error.what());
    }
  }
  std::deque<std::shared_ptr<Record>> _waiting;
};

// Holds the newest records while the cloud can't take them, then sends one a frame.
template <class Logger, class Record>
class CloudQueueLogger : public QueuedLogger<Logger, Record> {
  FIELDS(Component, _maxStoredEventCount)
  int _maxStoredEventCount = 100;

  void RecordEvent(const std::shared_ptr<Record>& record) override {
    if (_isOpen && this->_waiting.empty()) return this->Send(*record);
    this->Keep(record);
    if (this->_waiting.size() > static_cast<size_t>(_maxStoredEventCount)) this->_waiting.pop_front();
  }
  void StartLogging(bool available) { _isOpen = available; }
  void OnWake() override {
    CloudDependencyResolver::AddInitializationListener({this, &CloudQueueLogger::StartLogging}, true);
  }
  void OnUpdate() override {
    if (_isOpen) this->SendNext();
  }
  void OnDestroy() override {
    CloudDependencyResolver::RemoveInitializationListener({this, &CloudQueueLogger::StartLogging});
  }

 private:
  bool _isOpen = false;
};

}  // namespace lumo
