// What a click or a change sets off: an operation of a component, named in a template, or a call made in code.
#pragma once

#include <functional>
#include <string>

#include "engine/object/scene_object.h"

namespace zel {

// In templates: "OnClickYes", or {"on": "path/to/object", "call": "OnClickYes", "with": [1, "text", {"object":
// "Row"}]}.
struct Handler {
    Ref<SceneObject> target;  // unset: the nearest object at or above the sender that has the operation
    std::string operation;
    std::vector<Argument> arguments;
    std::function<void()> call;

    Handler() = default;
    Handler(std::function<void()> made) : call(std::move(made)) {}
    // Silent once the component is gone.
    template <class T, class Owner>
    Handler(Owner* owner, void (T::*method)()) : call(Bound(owner, [owner, method] { (owner->*method)(); })) {}

    // `value` stands for missing arguments: sliders hand on their value so. Without one, what a list's row calls gets
    // the row's number.
    void Run(SceneObject& sender, const Argument& value = {}) const;
};

// Shared: two components may hold the same list, and whoever changes it changes it for both.
class HandlerList {
  public:
    HandlerList() : m_Handlers(std::make_shared<std::vector<Handler>>()) {}

    void Add(Handler handler) { m_Handlers->push_back(std::move(handler)); }
    void Set(Handler handler) { m_Handlers->assign(1, std::move(handler)); }
    void Clear() { m_Handlers->clear(); }
    bool Empty() const { return m_Handlers->empty(); }
    // Handlers may change the list, or destroy the sender, while it runs.
    void Run(SceneObject& sender, const Argument& value = {}) const;

    std::vector<Handler>& Handlers() const { return *m_Handlers; }

  private:
    std::shared_ptr<std::vector<Handler>> m_Handlers;
};

// Declared here, so that every field list with handlers sees them.
template <>
struct Codec<Handler> {
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const Handler& handler);
    static bool Read(JsonReader& in, Handler& handler);
    static void Copy(CopyContext& context, Handler& to, const Handler& from);
};
template <>
struct Codec<HandlerList> {
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const HandlerList& list);
    static bool Read(JsonReader& in, HandlerList& list);
    static void Copy(CopyContext& context, HandlerList& to, const HandlerList& from);
};

}  // namespace zel
