#pragma once

/** A file of assets/ that the plug-in carries. Its contents are followed by a zero byte, so a text
    can be read as a string. EmbeddedFiles.h, which the build writes, declares one for each file.

    The contents become readable while the plug-in file is loaded: initialisers of static objects
    must not touch them, but may keep references to the records. */
struct BinaryObject
{
    const char* name; // with its extension
    const char* data;
    int size;
};
