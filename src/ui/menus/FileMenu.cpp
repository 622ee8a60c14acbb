/*
 * Turns the provider's tree of entries into a popup menu. The factory sections come first, each
 * walked by addFactoryEntry and addGroup, which call each other for deeper folders. A note follows
 * if one of their files is missing, and the user's section gets the last column. Files become
 * items, and folders become columns, headed groups or sub-menus, depending on their depth.
 */
#include "ui/menus/FileMenu.h"

#include "resources/TremloxFilePathProvider.h"
#include "ui/menus/MenuBuilder.h"

namespace
{
using Entry = TremloxFilePathProvider::Entry;
using Entries = std::vector<const Entry*>;

struct FileMenuBuilder : MenuBuilder
{
    explicit FileMenuBuilder (const FileMenuLayout& menuLayout) : layout (menuLayout)
    {
        highlightsColumns = true;
    }

    void addFile (const Entry& file)
    {
        // All missing files share this id. Their items are disabled, so it is never chosen.
        constexpr auto missingId = 0x3fffffff;
        const auto isThere = file.index >= 0;

        addItem (file.name, isThere ? file.index + 2 : missingId).setEnabled (isThere);
        hasMissingFiles |= ! isThere;
    }

    // A folder that comes here starts a column of its own, also inside a sub-menu. An empty one
    // leaves no trace.
    void addFactoryEntry (const Entry& entry)
    {
        if (! entry.isFolder)
            return addFile (entry);
        if (entry.children.empty())
            return;

        addColumnBreak();
        addSectionHeader (entry.name.toUpperCase());

        // A child without children is a file or an empty folder, and addFactoryEntry tells them
        // apart. One with children becomes a group in this column.
        for (const auto* child : entry.children)
            if (child->children.empty())
                addFactoryEntry (*child);
            else
                addGroup (*child);

        addBottomMark();
    }

    // Folders within a group don't get another header but a sub-menu, which keeps the column flat.
    void addGroup (const Entry& folder)
    {
        if (folder.name.isNotEmpty())
            addHeader (folder.name.toUpperCase());

        for (const auto* child : folder.children)
            if (child->children.empty())
                addFactoryEntry (*child);
            else
                addSubMenu (child->name, child->children, &FileMenuBuilder::addFactoryEntry);
    }

    void addSubMenu (const juce::String& title, const Entries& entries,
                     void (FileMenuBuilder::*addEntry) (const Entry&))
    {
        beginSubMenu (title);

        for (const auto* entry : entries)
            (this->*addEntry) (*entry);

        endSubMenu();
    }

    // Unlike the factory folders, nested ones become sub-menus at every depth. Those with no file
    // anywhere below, by fileCount, are left out.
    void addUserEntry (const Entry& entry)
    {
        if (entry.index >= 0)
            addFile (entry);
        else if (entry.fileCount > 0)
            addSubMenu (entry.name, entry.children, &FileMenuBuilder::addUserEntry);
    }

    void addUserColumn (const Entry& section)
    {
        addColumnBreak();
        addSectionHeader ("USER");
        addGap (11);

        Entries rest;
        auto room = layout.maxUserItems;

        // Only children with files use up room. With maxUserItems 2 and the children A, an empty
        // folder, B and C, the column shows A and B, and C goes to the sub-menu.
        for (const auto* child : section.children)
            if (child->fileCount > 0 && room-- > 0)
                addUserEntry (*child);
            else if (child->fileCount > 0)
                rest.push_back (child);

        if (! rest.empty())
            addSubMenu ("More...", rest, &FileMenuBuilder::addUserEntry);
    }

    // Only a reference, so the layout must outlive the builder.
    const FileMenuLayout& layout;
    bool hasMissingFiles = false;
};
} // namespace

juce::PopupMenu buildFileMenu (const TremloxFilePathProvider& files, const FileMenuLayout& layout)
{
    FileMenuBuilder menu (layout);

    if (files.getNumFiles() == 0)
    {
        menu.addItem ("Should not be empty at all", 1);
        return menu.build();
    }

    const auto* userSection = files.findUserSection();

    for (const auto* entry : files.getRootEntry().children)
        if (entry != userSection)
            menu.addFactoryEntry (*entry);

    // Asked before the user's column is begun, so that the note stands at the end of the last
    // factory column.
    if (menu.hasMissingFiles)
    {
        menu.addGap (19);
        menu.addDescription (layout.missingNote, layout.missingNoteColour);
    }

    if (userSection != nullptr)
        menu.addUserColumn (*userSection);

    return menu.build();
}
