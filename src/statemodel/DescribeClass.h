#pragma once

#include "statemodel/TypeDescriptor.h"

// For the source file that has a line like this for its types:
//     template const ClassDescriptor& describeClass<WavePoint>();

template <typename T>
const ClassDescriptor& describeClass()
{
    static const ClassDescriptor descriptor = [] {
        ClassDescriptorBuilder<T> type;
        if constexpr (ClassDescriptorBuilder<T>::isModel)
            T::describeInherited (type);
        T::describe (type);
        return ClassDescriptor { type.typeName, std::move (type.members) };
    }();
    return descriptor;
}
