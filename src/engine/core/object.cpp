/*
 * Gives each Object a handle that outlives it, and reports failures as text. The object holds the
 * handle's first reference; its destructor marks the handle before giving that up, so a remaining
 * Ref sees the loss. Whoever drops the last reference deletes the handle.
 */
#include "engine/core/object.h"

#include <cxxabi.h>

#include "engine/core/callback.h"
#include "engine/core/log.h"

namespace lumo {

Object::Object() : handle_(new ObjectHandle{this, false, 1, 0}) {}

Object::~Object() {
  handle_->destroyed = true;
  handle_->object = nullptr;
  ReleaseHandle(handle_);
}

const std::string& Object::Name() const {
  static const std::string none;
  return none;
}

void ReleaseHandle(ObjectHandle* handle) {
  if (--handle->refs == 0) delete handle;
}

static std::string Demangled(const char* type) {
  int status = 0;
  char* text = abi::__cxa_demangle(type, nullptr, nullptr, &status);
  std::string name = status == 0 ? text : type;
  std::free(text);
  return name;
}

void ThrowMissingReference(const char* type) {
  throw std::logic_error("a reference to " + Demangled(type) + " is not set");
}

static std::function<void(const std::string&)> exceptionListener;

void SetExceptionListener(std::function<void(const std::string& line)> listener) {
  exceptionListener = std::move(listener);
}

void LogCurrentException(const char* where) {
  std::string line = std::string("exception in ") + where;
  try {
    // Rethrows the exception being handled to learn its type, so call this only inside a catch
    // block.
    throw;
  } catch (const std::exception& error) {
    line += std::string(": ") + error.what();
  } catch (...) {
  }
  Log::Error(line);
  if (exceptionListener) Guarded([&] { exceptionListener(line); });
}

}  // namespace lumo
