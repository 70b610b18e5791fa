#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace lumo {

// Whole files of the real file system, for the services that keep something there.

bool ReadDiskFile(const std::filesystem::path& file, std::string& bytes);

// Through a temporary file beside it, flushed and renamed: the old content or the new one, never half. Makes missing
// folders. A private file can be read by its owner only.
bool WriteDiskFile(const std::filesystem::path& file, std::string_view bytes, std::string* error = nullptr,
                   bool isPrivate = false);

// Not flushed. Once the file is longer than `longest`, the older half of its lines goes.
bool AppendDiskFile(const std::filesystem::path& file, std::string_view lines, size_t longest, std::string* error);

// Within one file system. Makes missing folders.
bool MoveDiskFile(const std::filesystem::path& from, const std::filesystem::path& to, std::string* error = nullptr);

// A relative path that stays below the folder it is meant for.
bool StaysBelow(std::string_view path);

// Makes the data folder of Files; the usual one of the system when none is given.
void StartFiles(const std::string& folder);

// Left over when the app was killed while writing.
bool IsUnfinishedFile(const std::filesystem::path& file);
// Also in the folders below. For the start: those of other running apps stay, those of this one go.
void DeleteUnfinishedFiles(const std::filesystem::path& folder);

}  // namespace lumo
