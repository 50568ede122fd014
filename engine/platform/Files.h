#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/base/ByteView.h"

// Files of the device, by UTF-8 path. What fails throws an Error that names the path.
namespace engine::files {

bool exists(std::string_view path);  // a file, not a folder
bool isFolder(std::string_view path);
int64_t size(std::string_view path);  // -1 when there is no such file

Bytes read(std::string_view path);
std::string readText(std::string_view path);

// Makes missing folders. The old content stays whole until the new one is complete.
void write(std::string_view path, ByteView content);
void write(std::string_view path, std::string_view text);

// The names of the files in a folder, sorted; with `deep` also those in its folders, as "folder/name". A missing folder
// has none.
List<Text> list(std::string_view folder, bool deep = false);

void makeFolder(std::string_view path);
void remove(std::string_view path);  // a file, or a folder with all that is in it

// Names that come from outside (archives, servers, tables) must stay below their folder: no absolute name, no "..".
bool staysInside(std::string_view name);
// The path of such a name; throws when it leads elsewhere.
std::string inside(std::string_view folder, std::string_view name);

// Where the application keeps what it downloads and stores.
std::string dataFolder();
void setDataFolder(std::string path);

}  // namespace engine::files
