#pragma once

#include "engine/engine.h"

namespace lumo {

// A trial in the field: does this store keep its values as well as the platform's? Both get a mark at each start and
// some seconds later; analytics tells when.
class SerializationTester : public Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnCloudInitialized(bool available);
  Routine TestAgain();
};

}  // namespace lumo
