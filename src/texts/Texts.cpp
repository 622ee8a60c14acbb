/*
 * Creates the one shared text table on first use and loads it.
 */
#include "texts/Texts.h"

Texts::Texts() { setSource ({}, false); }

Texts& Texts::getInstance()
{
    static Texts texts;
    return texts;
}
