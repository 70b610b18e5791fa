#pragma once

#include <optional>
#include <string>

// Two running copies on one data folder would overwrite each other's values.
namespace lumo {

// What a copy was started for. Neither: somebody wants to see the app.
struct Opening {
  std::string link;
  std::optional<std::string> notification;  // its data
};

// Before the app is made; the folder is this process's until it ends, however it ends. False when another copy has it:
// that one comes to the front and does what this one was started for.
bool ClaimDataFolder(const std::string& folder, const Opening& opening);

// Before the app is made: the folder of a second app that this program can be, beside the usual one.
std::string DataFolderOfSister(const std::string& name);

void ReceiveOpenings();  // once a frame

}  // namespace lumo
