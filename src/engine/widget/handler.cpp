/*
 * Runs what a press or a changed value sets off, and reads and copies such handlers as part of a
 * component's fields. HandlerList::Run goes through a snapshot of its list and hands each entry to
 * Handler::Run, which makes a direct call or sends an operation by name to an object. The codecs
 * fill handlers from JSON, and on copying they turn references towards the copied objects while
 * keeping shared lists shared.
 */
#include "engine/widget/handler.h"

#include "engine/base/log.h"
#include "engine/record/codec.h"
#include "engine/widget/row_list.h"

namespace zel {

// A direct call wins over everything else and gets no arguments. Otherwise arguments from the
// template come before `value`, and only when both are missing is a list row looked for above the
// sender. With a target set, only that object is asked; without one the search climbs parent by
// parent and ends at the first object that accepts the operation.
void Handler::Run(SceneObject& sender, const Argument& value) const {
    if (call) return call();
    std::vector<Argument> with = arguments;
    if (with.empty()) {
        const Ref<ListRow> row = std::holds_alternative<std::monostate>(value) ? sender.GetAbove<ListRow>() : nullptr;
        with.push_back(row ? Argument(row->index) : value);
    }
    if (target) {
        if (!target->Send(operation, with)) LogWarning("'{}' has no operation {}", target->Name(), operation);
        return;
    }
    for (Ref<SceneObject> at = &sender; at; at = at->Parent())
        if (at->Send(operation, with)) return;
    LogWarning("nothing at or above '{}' has the operation {}", sender.Name(), operation);
}

void HandlerList::Run(SceneObject& sender, const Argument& value) const {
    const Ref<SceneObject> alive = &sender;
    // The loop walks a copy, since a handler that adds or clears entries would invalidate the
    // iterators. Changes therefore count from the next run on.
    for (const Handler& handler : std::vector<Handler>(*m_Handlers)) {
        if (!alive) return;
        // Caught for each handler, so that one that fails does not keep the others from running.
        try {
            handler.Run(sender, value);
        } catch (const std::exception& error) {
            LogError("a handler of '{}' failed: {}", alive ? sender.Name() : "a destroyed object", error.what());
        }
    }
}

// ---------------------------------------------------------------------------------------------------------------------

static bool ReadArgument(JsonReader& in, Argument& argument) {
    switch (in.Peek()) {
        case JsonReader::Token::True:
        case JsonReader::Token::False:
            return in.Bool(argument.emplace<bool>());
        case JsonReader::Token::Integer: {
            std::int64_t value = 0;
            if (!in.Integer(value)) return false;
            argument = static_cast<int>(value);
            return true;
        }
        case JsonReader::Token::Real: {
            double value = 0;
            if (!in.Real(value)) return false;
            argument = static_cast<float>(value);
            return true;
        }
        case JsonReader::Token::Text:
            return in.Text(argument.emplace<std::string>());
        case JsonReader::Token::Object: {
            if (!in.BeginObject()) return false;
            for (std::string key; in.NextKey(key);) {
                Ref<SceneObject> object;
                if (!Codec<Ref<SceneObject>>::Read(in, object)) return false;
                argument = static_cast<RefBase>(object);
            }
            return in.Failure().empty();
        }
        // Null or an array is passed over and leaves the argument empty; it still takes its
        // position, so those after it do not shift.
        default:
            return in.Skip();
    }
}

// What is set here is not written out: both forms come out as null.
void Codec<Handler>::Write(JsonWriter& out, const Handler&) { out.Null(); }
void Codec<HandlerList>::Write(JsonWriter& out, const HandlerList&) { out.Null(); }

bool Codec<Handler>::Read(JsonReader& in, Handler& handler) {
    if (in.Peek() == JsonReader::Token::Text) return in.Text(handler.operation);
    if (!in.BeginObject()) return false;
    for (std::string key; in.NextKey(key);) {
        if (key == "call") {
            if (!in.Text(handler.operation)) return false;
        } else if (key == "on") {
            if (!Codec<Ref<SceneObject>>::Read(in, handler.target)) return false;
        } else if (key == "with") {
            if (!in.BeginArray()) return false;
            while (in.NextItem())
                if (!ReadArgument(in, handler.arguments.emplace_back())) return false;
        } else {
            return in.Fail("a handler has no " + key);
        }
    }
    return in.Failure().empty();
}

// References, both the target and those among the arguments, go through the context's redirect
// when it has one. `call` is copied as it is, so whatever it has captured stays the same in the
// copy.
void Codec<Handler>::Copy(CopyContext& context, Handler& to, const Handler& from) {
    to = from;
    const auto redirect = [&](RefBase& ref) {
        if (context.redirect) ref.SetObject(context.redirect(ref.GetObject()));
    };
    redirect(to.target);
    for (Argument& argument : to.arguments)
        if (RefBase* ref = std::get_if<RefBase>(&argument)) redirect(*ref);
}

bool Codec<HandlerList>::Read(JsonReader& in, HandlerList& list) {
    // A fresh list first: clearing the old one would also empty it for every other component that
    // shares it.
    list = HandlerList();
    if (in.Peek() != JsonReader::Token::Array) return Codec<Handler>::Read(in, list.Handlers().emplace_back());
    return Codec<std::vector<Handler>>::Read(in, list.Handlers());
}

// Lists that were one before the copy are one in it.
void Codec<HandlerList>::Copy(CopyContext& context, HandlerList& to, const HandlerList& from) {
    // Keyed by the address of the shared vector, not of the HandlerList, because two lists that
    // are one differ in everything but that vector. The first to come makes the copy, later ones
    // find it here.
    std::shared_ptr<void>& copy = context.copies[&from.Handlers()];
    if (!copy) {
        auto fresh = std::make_shared<HandlerList>();
        for (const Handler& handler : from.Handlers())
            Codec<Handler>::Copy(context, fresh->Handlers().emplace_back(), handler);
        copy = fresh;
    }
    to = *std::static_pointer_cast<HandlerList>(copy);
}

}  // namespace zel
