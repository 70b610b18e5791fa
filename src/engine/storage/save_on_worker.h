#pragma once

#include <functional>

namespace lumo {

// As App::OnWorker, for what must not be lost. It comes before other work, which the app drops when it ends.
void SaveOnWorker(std::function<void()> save, std::function<void()> done = {});

}  // namespace lumo
