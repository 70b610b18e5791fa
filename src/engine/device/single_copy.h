#pragma once

#include <string>

// Two running copies on one data folder would overwrite each other's values.
namespace lumo {

// Before the app is made; the folder is this process's until it ends, however it ends. False when another copy has it:
// that one has been handed the link.
bool ClaimDataFolder(const std::string& folder, const std::string& link);

// Before the app is made: the folder of a second app that this program can be, beside the usual one.
std::string DataFolderOfSister(const std::string& name);

void ReceiveHandedLinks();  // once a frame

}  // namespace lumo
