#pragma once

#include "ui/menus/FileMenu.h"

struct FileStateModel;
struct PanelMenu;
struct TextEntry;
struct ValueAdapter;

/** The next so many values of a menu. Without a title a line sets them off. */
struct MenuGroup
{
    int numValues;
    const char* title = nullptr;
    const char* note = nullptr;
};

/** The menu offers its values in these groups, by their own texts or by a name for each. */
void groupValues (PanelMenu&, std::initializer_list<MenuGroup>, const char* const* names = nullptr);

/** Those for the user's own sounds name the file. */
struct SoundFileTips
{
    const TextEntry &available, &missing, &userFileAvailable, &userFileMissing;
};

/** The menu offers the provider's sounds. */
void offerSoundFiles (PanelMenu&, FileStateModel&, TremloxFilePathProvider&, FileMenuLayout,
                      SoundFileTips);
