#include "texts/Texts.h"

Texts::Texts() = default;

Texts& Texts::getInstance()
{
    static Texts texts;
    return texts;
}
