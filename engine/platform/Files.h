#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

// Access to files by UTF-8 path. Functions that fail throw an Error with the path.
namespace engine::files {

struct DiskFullError : Error {
  using Error::Error;
};

bool exists(std::string_view path);  // false for a folder
bool isFolder(std::string_view path);
int64_t size(std::string_view path);  // -1 if there is no such file

Bytes read(std::string_view path);
std::string readText(std::string_view path);

// Creates missing folders. The old content is only replaced when the new file is complete.
void write(std::string_view path, ByteView content);
void write(std::string_view path, std::string_view text);
// Much faster for many files, but a loss of power can damage them before the next flush().
void writeUnflushed(std::string_view path, ByteView content);
void flush(std::string_view folder);  // waits until all changes on the folder's disk are stored
// Replaces a part of a file, or adds to it, and waits until that is stored. If it throws, the part may be damaged.
void writeAt(std::string_view path, int64_t offset, ByteView content);

// Returns the sorted names of the files in a folder. With `deep`, includes those in subfolders, as "folder/name". Empty
// if the folder doesn't exist.
List<Text> list(std::string_view folder, bool deep = false);

void makeFolder(std::string_view path);
void remove(std::string_view path);  // removes a file, or a folder with its content

// Returns whether a name from outside (archive, server, table) stays in its folder: neither absolute, nor with "..".
bool staysInside(std::string_view name);
// Returns the path of a name from outside. Throws if it leads out of the folder.
std::string inside(std::string_view folder, std::string_view name);

// Folder for files that the application downloads or stores.
std::string dataFolder();
void setDataFolder(std::string path);

}  // namespace engine::files
