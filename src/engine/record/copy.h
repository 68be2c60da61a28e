// Deep copies of whole records. Sharing inside the copied graph stays sharing in the copy.
#pragma once

#include <functional>
#include <memory>
#include <unordered_map>

#include "engine/record/type.h"

namespace zel {

struct CopyContext {
    std::unordered_map<const void*, std::shared_ptr<void>> copies;
    // Where references lead in the copy; empty: to the same place.
    std::function<Object*(Object*)> redirect;
};

void CopyMembers(CopyContext& context, const TypeInfo& type, void* to, const void* from);

template <class T>
T DeepCopy(const T& value) {
    CopyContext context;
    T copy{};
    OpsOf<T>().copy(context, &copy, &value);
    return copy;
}

}  // namespace zel

#include "engine/record/codec.h"
