#pragma once

#include "engine/core/register.h"

namespace lumo {

// A record that many hold and that changes for all of them, in fields such as std::vector<std::shared_ptr<LobbyData>>.
// A copy of the object that content gave it to has one of its own.
template <Record R>
struct ValueCodec<std::shared_ptr<R>> {
  using Value = std::shared_ptr<R>;
  static void Read(Value& value, const Data& data, ReadContext& context) {
    value = data.IsNull() ? nullptr : std::make_shared<R>();
    if (value) ValueCodec<R>::Read(*value, data, context);
  }
  static Data Write(const Value& value) { return value ? ValueCodec<R>::Write(*value) : Data(); }
  static void Copy(Value& to, const Value& from, const CopyContext& context) {
    to = from ? std::make_shared<R>() : nullptr;
    if (from) ValueCodec<R>::Copy(*to, *from, context);
  }
};

}  // namespace lumo
