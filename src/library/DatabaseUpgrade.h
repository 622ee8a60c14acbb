#pragma once

struct Database;

/** Brings the list of sounds in a database of an earlier release up to date, all of it or nothing.
    True when that has changed something. */
bool upgradeDatabase (Database&);
