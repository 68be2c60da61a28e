// Shared records and lists that complain instead of crashing: a missing record or an index out of range throws, and the
// frame loop ends just the component's call that ran into it.
#pragma once

#include <memory>
#include <stdexcept>
#include <vector>

namespace zel {

struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

[[noreturn]] void ThrowMissing(const char* what);
[[noreturn]] void ThrowOutOfRange(std::size_t index, std::size_t size);

// A record that several owners hold and change.
template <class T>
class Ptr : public std::shared_ptr<T> {
  public:
    using std::shared_ptr<T>::shared_ptr;
    Ptr() = default;
    Ptr(std::shared_ptr<T> p) : std::shared_ptr<T>(std::move(p)) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) ThrowMissing("record");
        return *this->get();
    }
};

template <class T, class... Args>
Ptr<T> Make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// A vector whose [], front and back are checked. Hold it as Ptr<List<T>> where several owners must see the same list.
template <class T>
class List : public std::vector<T> {
  public:
    using Base = std::vector<T>;
    using Base::Base;
    List() = default;
    List(Base values) : Base(std::move(values)) {}

    // Signed, so that counting down and comparing with -1 work as written.
    int Count() const { return static_cast<int>(this->size()); }
    decltype(auto) operator[](std::size_t i) {
        if (i >= this->size()) ThrowOutOfRange(i, this->size());
        return Base::operator[](i);
    }
    decltype(auto) operator[](std::size_t i) const {
        if (i >= this->size()) ThrowOutOfRange(i, this->size());
        return Base::operator[](i);
    }
    decltype(auto) front() { return (*this)[0]; }
    decltype(auto) front() const { return (*this)[0]; }
    decltype(auto) back() { return (*this)[this->size() - 1]; }
    decltype(auto) back() const { return (*this)[this->size() - 1]; }
    bool Contains(const T& value) const {
        for (const T& each : *this)
            if (each == value) return true;
        return false;
    }
    // Removes the first equal element.
    bool Remove(const T& value) {
        for (auto it = this->begin(); it != this->end(); ++it)
            if (*it == value) return this->erase(it), true;
        return false;
    }
};

}  // namespace zel
