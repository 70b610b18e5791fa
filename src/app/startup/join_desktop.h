#pragma once

#include <string>
#include <vector>

namespace lumo {

// The running edition in the menu of the user's desktop, where its links and reminders then lead to it. `program`
// starts it again.
void JoinDesktop(const std::vector<std::string>& program);

}  // namespace lumo
