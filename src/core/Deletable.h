#pragma once

/** Whatever is owned through a base pointer: its owner deletes it without knowing its type. */
struct Deletable
{
    Deletable() = default;
    Deletable (const Deletable&) = default;
    Deletable& operator= (const Deletable&) = default;
    virtual ~Deletable() = default;
};
