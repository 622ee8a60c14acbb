#pragma once

#include "core/Deletable.h"

#include <memory>

/** Takes objects that their user has finished with. Where the user is the audio thread, they are
    freed on the message thread. */
struct Disposer
{
    virtual ~Disposer() = default;

    /** Lets go of the reference, now or later; pass the last one with std::move. */
    virtual void disposeShared (std::shared_ptr<const Deletable> object) = 0;
};
