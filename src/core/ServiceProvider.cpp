/*
 * Keeps for each domain a list of services and a list of callbacks that wait for a key. Adding a
 * service calls those who wait for it, and listening for one that is already there calls back at
 * once. Wherever an entry goes, its owner is moved out first and destroyed after the erasure, so a
 * destructor that searches here finds no half-removed entry.
 */
#include "core/ServiceProvider.h"

#include <algorithm>

ServiceProvider::~ServiceProvider()
{
    // Backwards, so that services of a later domain end while those of the earlier ones still
    // exist.
    for (auto domain = numServiceDomains; --domain >= 0;)
        removeAllServices (ServiceDomain (domain));
}

void* ServiceProvider::find (ServiceDomain domain, const Key& key) const
{
    for (const auto& entry : domains[int (domain)].services)
        if (entry.key == key)
            return entry.service;

    return nullptr;
}

void ServiceProvider::add (ServiceDomain domain, Key key, void* service,
                           std::unique_ptr<Service> owner)
{
    auto& [services, waiting] = domains[int (domain)];
    const auto isSame = [&key] (const auto& entry) { return entry.key == key; };
    const auto replaced = std::find_if (services.begin(), services.end(), isSame);
    // Lives until the method returns: the replaced service is destroyed after the callbacks have
    // received the new one.
    std::unique_ptr<Service> replacedOwner;

    if (replaced != services.end())
    {
        replacedOwner = std::move (replaced->owner);
        services.erase (replaced);
    }

    services.push_back ({ key, service, std::move (owner) });

    // A callback may add services and listeners itself.
    std::vector<Callback> callbacks;

    for (auto& [awaited, callback] : waiting)
        if (awaited == key)
            callbacks.push_back (std::move (callback));

    // Emptied before the first call, so each callback runs once and may change the list.
    waiting.erase (std::remove_if (waiting.begin(), waiting.end(),
                                   [&key] (const auto& item) { return item.first == key; }),
                   waiting.end());

    for (const auto& callback : callbacks)
        callback (service);
}

void ServiceProvider::listen (ServiceDomain domain, Key key, Callback callback)
{
    // This callback isn't stored, so a later replacement of the service doesn't call it again.
    if (auto* service = find (domain, key))
        callback (service);
    else
        domains[int (domain)].waiting.emplace_back (key, std::move (callback));
}

void ServiceProvider::remove (ServiceDomain domain, const Key& key)
{
    auto& services = domains[int (domain)].services;

    for (auto entry = services.begin(); entry != services.end(); ++entry)
    {
        if (entry->key == key)
        {
            const auto owner = std::move (entry->owner); // may look for others when it ends
            services.erase (entry);
            return;
        }
    }
}

void ServiceProvider::removeAllServices (ServiceDomain domain)
{
    auto& [services, waiting] = domains[int (domain)];

    // The last added goes first. Looking at the end anew each time stays valid when a destructor
    // changes the list.
    while (! services.empty())
    {
        const auto owner = std::move (services.back().owner); // may look for others when it ends
        services.pop_back();
    }

    waiting.clear();
}
