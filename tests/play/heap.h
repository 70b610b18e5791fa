#pragma once

#include <malloc.h>
#include <sanitizer/allocator_interface.h>

namespace lumo {

inline size_t HeapBytes() {
#if __has_feature(address_sanitizer)
  return __sanitizer_get_current_allocated_bytes();
#else
  return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}

}  // namespace lumo
