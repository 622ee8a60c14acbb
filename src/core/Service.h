#pragma once

#include "core/Deletable.h"

/** Base of the objects that the parts of an instance find through its ServiceProvider. */
struct Service : Deletable
{
};

/** Services that come and go together. */
enum class ServiceDomain {
    Base,    // as long as the instance
    Audio,   // what the audio thread drives
    Message, // what the message thread drives
    Ui       // while the editor is open
};
