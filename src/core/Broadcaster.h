#pragma once

#include <algorithm>
#include <memory>
#include <vector>

/** Calls its listeners, in the order in which they joined, through the interface L.

    While they are being called, listeners may join, leave or be destroyed, and so may the
    broadcaster itself. All of it belongs to one thread. Most broadcasters never get a listener:
    such a one is a null pointer. */
template <typename L>
struct AbstractBroadcaster
{
    /** Base of whoever listens; it leaves all its broadcasters when it is destroyed. */
    struct Listener : L
    {
        Listener() = default;
        Listener (const Listener&) = delete;
        Listener& operator= (const Listener&) = delete;

        virtual ~Listener()
        {
            while (! broadcasters.empty())
                broadcasters.back()->removeListener (*this);
        }

        std::vector<AbstractBroadcaster*> broadcasters;
    };

    AbstractBroadcaster() = default;
    AbstractBroadcaster (const AbstractBroadcaster&) = delete;
    AbstractBroadcaster& operator= (const AbstractBroadcaster&) = delete;

    ~AbstractBroadcaster()
    {
        if (list == nullptr)
            return;

        for (auto* listener : list->listeners)
            erase (listener->broadcasters, this);
        for (auto* pass = list->innermost; pass != nullptr; pass = pass->outer)
            pass->list = nullptr;
    }

    /** Joining twice is joining once. */
    void addListener (Listener& listener)
    {
        if (list == nullptr)
            list = std::make_unique<List>();

        auto& all = list->listeners;

        if (std::find (all.begin(), all.end(), &listener) == all.end())
        {
            all.push_back (&listener);
            listener.broadcasters.push_back (this);
        }
    }

    void removeListener (Listener& listener)
    {
        if (list == nullptr)
            return;

        const auto position = erase (list->listeners, &listener);
        erase (listener.broadcasters, this);

        for (auto* pass = list->innermost; pass != nullptr; pass = pass->outer)
            if (position < pass->next)
                --pass->next;
    }

    /** Calls call with every listener as an L&, also with those that join meanwhile. */
    template <typename Call>
    void broadcast (Call call)
    {
        if (list == nullptr)
            return;

        Pass pass { *list };

        while (pass.list != nullptr && pass.next < pass.list->listeners.size())
            call (static_cast<L&> (*pass.list->listeners[pass.next++]));
    }

private:
    struct Pass;

    struct List
    {
        std::vector<Listener*> listeners;
        Pass* innermost = nullptr;
    };

    /** A broadcast that is under way. */
    struct Pass
    {
        explicit Pass (List& l) : list (&l), outer (l.innermost) { l.innermost = this; }

        ~Pass()
        {
            if (list != nullptr)
                list->innermost = outer;
        }

        List* list; // null once the broadcaster is gone
        Pass* outer;
        size_t next = 0;
    };

    /** The position where the item stood; beyond all others when there was none. */
    template <typename Item>
    static size_t erase (std::vector<Item*>& items, Item* item)
    {
        const auto found = std::find (items.begin(), items.end(), item);

        if (found == items.end())
            return ~size_t (0);

        const auto position = size_t (found - items.begin());
        items.erase (found);
        return position;
    }

    std::unique_ptr<List> list;
};
