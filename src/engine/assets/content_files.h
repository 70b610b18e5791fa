#pragma once

#include <string>
#include <string_view>

namespace lumo {

// Where content is looked for. A folder given by hand comes before the project's own, and what the content build made
// before what it was made from: both have a "sprites.json", and the app wants the list of finished pictures.
void FindContentFolders(const std::string& given);
void ForgetContentFiles();  // those of the project, which are else looked for once in a process

// "templates/Sock.json" gives "minigames/care/socks_game/templates/Sock.json"; empty when there is no such file.
std::string LocateInContent(std::string_view path);

}  // namespace lumo
