#pragma once

#include "core/Service.h"

#include <functional>
#include <memory>
#include <string_view>
#include <typeindex>
#include <vector>

/** The services of an instance, found by their type, or by the type through which they were
    added: addService<Base> (domain, std::make_unique<Derived>()). A second service of one type gets
    a name too.

    Domains are filled and emptied on the message thread. Other threads may look up what stays
    registered while they run. */
struct ServiceProvider
{
    ServiceProvider() = default;
    ServiceProvider (const ServiceProvider&) = delete;
    ServiceProvider& operator= (const ServiceProvider&) = delete;

    /** Empties the domains, the editor's first and the base last. */
    ~ServiceProvider();

    /** Null when there is no such service. */
    template <typename T>
    T* getService (ServiceDomain domain, const char* name = "") const
    {
        return static_cast<T*> (find (domain, { typeid (T), name }));
    }

    /** Adds a service that the domain owns. It replaces one of the same type and name. */
    template <typename T>
    T& addService (ServiceDomain domain, std::unique_ptr<T> service, const char* name = "")
    {
        auto& added = *service;
        add (domain, { typeid (T), name }, &added, std::move (service));
        return added;
    }

    /** Adds a service that somebody else owns. */
    template <typename T>
    void addService (ServiceDomain domain, T& service, const char* name = "")
    {
        add (domain, { typeid (T), name }, &service, nullptr);
    }

    /** Calls back with the service: now, or as soon as it is added. */
    template <typename T>
    void addServiceListener (ServiceDomain domain, std::function<void (T&)> callback,
                             const char* name = "")
    {
        listen (domain, { typeid (T), name }, [callback = std::move (callback)] (void* service) {
            callback (*static_cast<T*> (service));
        });
    }

    /** Fills the pointer: now, or as soon as the service is added. */
    template <typename T>
    void fillServiceDelayed (T*& target, ServiceDomain domain,
                             std::function<void (T&)> followUp = {}, const char* name = "")
    {
        const auto fill = [&target, followUp = std::move (followUp)] (T& service) {
            target = &service;
            if (followUp)
                followUp (service);
        };
        addServiceListener<T> (domain, fill, name);
    }

    template <typename T>
    void removeService (ServiceDomain domain, const char* name = "")
    {
        remove (domain, { typeid (T), name });
    }

    /** Removes the services, the last added first, and forgets who still waits for one. */
    void removeAllServices (ServiceDomain domain);

private:
    struct Key
    {
        bool operator== (const Key& other) const
        {
            return type == other.type && name == other.name;
        }

        std::type_index type;
        std::string_view name; // a literal
    };

    using Callback = std::function<void (void*)>;

    struct Entry
    {
        Key key;
        void* service;
        std::unique_ptr<Service> owner; // null when somebody else owns it
    };

    struct Domain
    {
        std::vector<Entry> services;
        std::vector<std::pair<Key, Callback>> waiting;
    };

    void* find (ServiceDomain domain, const Key& key) const;
    void add (ServiceDomain domain, Key key, void* service, std::unique_ptr<Service> owner);
    void listen (ServiceDomain domain, Key key, Callback callback);
    void remove (ServiceDomain domain, const Key& key);

    Domain domains[numServiceDomains];
};

/** Base of objects that find their collaborators through the instance's services. */
struct ServiceProviderCarrier
{
    explicit ServiceProviderCarrier (ServiceProvider& provider) : services (provider) {}
    virtual ~ServiceProviderCarrier() = default;

    ServiceProvider& services;
};
