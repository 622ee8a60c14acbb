#pragma once

#include "core/Service.h"

#include <map>
#include <typeindex>

/** The services of an instance, found by the type through which they were added. Others own them.

    They are added while the instance is made. From then on any thread may look them up. */
struct ServiceProvider
{
    ServiceProvider() = default;
    ServiceProvider (const ServiceProvider&) = delete;
    ServiceProvider& operator= (const ServiceProvider&) = delete;

    /** Null when there is no such service. */
    template <typename T>
    T* getService (ServiceDomain domain) const
    {
        const auto found = services.find ({ domain, typeid (T) });
        return found == services.end() ? nullptr : static_cast<T*> (found->second);
    }

    template <typename T>
    void addService (ServiceDomain domain, T& service)
    {
        services[{ domain, typeid (T) }] = &service;
    }

private:
    std::map<std::pair<ServiceDomain, std::type_index>, void*> services;
};
