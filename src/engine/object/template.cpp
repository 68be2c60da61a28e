/*
 * Builds object trees from JSON text and makes deep copies of them. A text first has its values
 * filled in by FillPart; then BuildFilled runs TemplateBuilder over it: ReadObject makes objects
 * and components and sets aside each component's text, ReadMembers reads those texts once the
 * whole tree stands, BindByName fills references still unset, and the finisher comes last. Find
 * remembers each result by path and values, while the objects themselves belong to the world's
 * templates. Instantiate copies in two passes as well, so that references inside the original can
 * be led to the copy.
 */
#include "engine/object/template.h"

#include <charconv>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/parts.h"
#include "engine/object/world_state.h"
#include "engine/record/copy.h"
#include "engine/record/json.h"

namespace zel {

static Ref<SceneObject> ReadFilled(std::string_view name, std::string_view text);

namespace {
std::function<void(SceneObject&)> g_Finisher;
// Keyed by path and given values. Allocated once and never freed, so it outlasts other statics
// when the program ends. A null entry marks a template that is being read or couldn't be.
std::unordered_map<std::string, Ref<SceneObject>>& Known() {
    static auto* known = new std::unordered_map<std::string, Ref<SceneObject>>;
    return *known;
}
}  // namespace

// Builds in two passes: all objects and components first, then the members, whose references lead anywhere among them.
struct TemplateBuilder {
    explicit TemplateBuilder(JsonReader& reader) : in(reader) {}

    JsonReader& in;
    // A component with the text of its members, put off to the second pass. The view must outlive
    // the reader that cut it out, since a child's reader is gone before ReadMembers runs.
    struct Body {
        Component* component;
        std::string_view text;
    };
    std::vector<Body> bodies;

    static std::unique_ptr<SceneObject> NewObject() { return std::unique_ptr<SceneObject>(new SceneObject("")); }

    // Gives the component that is already there, so a text that starts from a template changes the
    // template's component instead of adding another. The host is set here because ReadBody and
    // Bind ask for it.
    static Component* AddComponent(SceneObject& object, const TypeInfo& type) {
        if (Component* present = object.FindComponent(type)) return present;
        object.m_Components.emplace_back(static_cast<Component*>(type.create()));
        object.m_Components.back()->m_Host = &object;
        return object.m_Components.back().get();
    }

    // A named child that exists, say from the base template, is read over; an unnamed one is new
    // each time. A new child starts with its parent's layer, which its own "layer" can change
    // later.
    SceneObject& ChildNamed(SceneObject& parent, const std::string& name) {
        if (!name.empty())
            for (const auto& child : parent.m_Children)
                if (child->m_Name == name) return *child;
        parent.m_Children.push_back(NewObject());
        SceneObject& child = *parent.m_Children.back();
        child.m_Parent = &parent;
        child.m_Layer = parent.m_Layer;
        return child;
    }

    // What must be known of an object's text before it is read, wherever it stands in there.
    struct Outline {
        std::string name, base, partKey;
        PartValues given;
        bool dropped = false;  // its "if" says no
    };
    // Reads ahead with a second reader, so that in stays where it is. Lowercase keys other than
    // "name", "template", "if" and "children" are gathered as possible part names and parameters;
    // capitalised ones, such as "Panel", are left for ReadObject.
    Outline OutlineOf(std::string_view object) {
        Outline outline;
        PartValues others;
        JsonReader ahead = in.Again(object);
        ahead.BeginObject();
        for (std::string key; ahead.NextKey(key);) {
            if (key == "name") {
                ahead.Text(outline.name);
            } else if (key == "template") {
                ahead.Text(outline.base);
            } else {
                const std::string_view raw = ahead.Raw();
                // Compares the raw text, not a value: 0 and "" drop the object, while "0" in
                // quotes or 0.0 keeps it.
                if (key == "if")
                    outline.dropped = raw == "null" || raw == "false" || raw == "0" || raw == "\"\"";
                else if (std::islower(static_cast<unsigned char>(key[0])) && key != "children")
                    others.Set(key, raw);
            }
        }
        if (outline.base.empty()) FindPart(outline, others);
        if (outline.base.empty()) return outline;
        const PartValues& parameters = ParametersOf(outline.base);
        for (const auto& [key, value] : others.values)
            if (parameters.Find(key)) outline.given.Set(key, value);
        return outline;
    }
    // Of several keys that name parts, the others are parameters of the part: a button with an icon is a button.
    static void FindPart(Outline& outline, const PartValues& keys) {
        for (const auto& [key, value] : keys.values) {
            const std::string path = PartNamed(key);
            if (path.empty()) continue;
            const PartValues& parameters = ParametersOf(path);
            // Whole means that each other key is a parameter of this part or names no part. With
            // "icon" met before "button", and icon a parameter of the button but not the reverse,
            // icon is taken first as a stopgap; then button is whole, replaces it and ends the
            // search.
            const bool whole = std::all_of(keys.values.begin(), keys.values.end(), [&](const auto& other) {
                return other.first == key || parameters.Find(other.first) || PartNamed(other.first).empty();
            });
            if (!whole && !outline.base.empty()) continue;
            outline.base = path;
            outline.partKey = key;
            if (whole) return;
        }
    }

    // What the object starts as, before anything else is read.
    void StartAs(SceneObject& object, const Outline& outline) {
        const Ref<SceneObject> base = Find(outline.base, outline.given);
        if (!base) return LogError("{}, line {}: there is no template {}", in.Name(), in.Line(), outline.base);
        // CopyComponents pairs both sides by index from 0, so a component or child already here
        // would shift the pairs.
        if (!object.m_Components.empty() || !object.m_Children.empty())
            return LogError("{}, line {}: {} is there already and can't become a {}", in.Name(), in.Line(),
                            object.m_Name, outline.base);
        CopyInto(*base, object);
    }

    // Every set of values gives a template of its own.
    static Ref<SceneObject> Find(std::string_view path, const PartValues& given) {
        std::string key(path);
        for (const auto& [name, value] : given.values) key += fmt::format("\n{}={}", name, value);
        // The empty entry is made before the file is read: a template that leads back to itself
        // finds null here instead of reading without end, and a missing file isn't looked for
        // again until ForgetTemplates.
        const auto [it, fresh] = Known().try_emplace(key);
        if (!fresh) return it->second;
        const std::string file(path);
        const std::optional<std::string> text = ReadAsset(file + ".json");
        if (!text) return {};
        PartValues all = given;
        // Each default is filled with the values gathered so far, so it can use given ones and
        // defaults listed before it, but none listed after it.
        for (const auto& [name, value] : ParametersOf(file).values)
            if (!given.Find(name)) all.Set(name, FillPart(path, value, all));
        const Ref<SceneObject> found = ReadFilled(path, FillPart(path, *text, all));
        // Looks the key up again, since templates read meanwhile may have grown the map and made
        // the iterator invalid.
        return Known()[key] = found;
    }

    template <class T>
    T Member(T value) {
        in.Value(OpsOf<T>(), &value, "placement");
        return value;
    }

    void ReadObject(SceneObject& object) { ReadObject(object, OutlineOf(in.Rest())); }
    void ReadObject(SceneObject& object, const Outline& outline) {
        if (!outline.base.empty()) StartAs(object, outline);
        if (!in.BeginObject()) return;
        for (std::string key; in.NextKey(key);) {
            // A null value leaves what the base has set. The other keys skipped here have done
            // their work before the object is read.
            if (in.Peek() == JsonReader::Token::Null || key == "template" || key == "if" || key == "parameters" ||
                key == outline.partKey || outline.given.Find(key)) {
                in.Skip();
            } else if (key == "name") {
                object.m_Name = Member(object.m_Name);
            } else if (key == "tag") {
                object.m_Tag = Member(object.m_Tag);
            } else if (key == "layer") {
                object.SetLayer(Member(object.m_Layer), true);
            } else if (key == "active") {
                // Sets the flag alone; RefreshActive acts on it once the tree is in its place.
                object.m_ActiveSelf = Member(object.m_ActiveSelf);
            } else if (key == "at") {
                object.SetPosition(Member(object.m_Position));
            } else if (key == "turn") {
                // A single number turns about the third axis: 15 gives {0, 0, 15}.
                object.SetRotation(in.Peek() == JsonReader::Token::Array ? Member(object.m_Rotation)
                                                                         : Vec3{0, 0, Member(0.f)});
            } else if (key == "scale") {
                if (in.Peek() == JsonReader::Token::Array)
                    object.SetScale(Member(object.m_Scale));
                else
                    object.SetScale(Member(1.f));
            } else if (key == "children") {
                if (!in.BeginArray()) return;
                while (in.NextItem()) {
                    // The child's whole text is cut out first, because its "name" and "if" may
                    // stand anywhere in it and decide which object it goes to, if any.
                    const std::string_view raw = in.Raw();
                    if (!in.Failure().empty()) return;
                    JsonReader child = in.Again(raw);
                    TemplateBuilder builder(child);
                    const Outline part = builder.OutlineOf(raw);
                    if (part.dropped) continue;
                    builder.ReadObject(ChildNamed(object, part.name), part);
                    // Reported here and not passed on to in, so a child that fails costs its own
                    // remaining keys but not its siblings.
                    if (!child.Failure().empty()) LogError("{}", child.Failure());
                    // The inner builder ends here; its bodies join the outer ones to wait for the
                    // whole tree.
                    bodies.insert(bodies.end(), builder.bodies.begin(), builder.bodies.end());
                }
            } else {
                const TypeInfo* type = TypeInfo::ByName(key);
                if (type && type->create && type->IsA(Component::StaticType())) {
                    Component* component = AddComponent(object, *type);
                    bodies.push_back({component, in.Raw()});
                } else {
                    LogError("{}, line {}: there is no component {}", in.Name(), in.Line(), key);
                    in.Skip();
                }
            }
        }
    }

    void ReadMembers(const std::vector<SceneObject*>& roots) {
        for (const Body& body : bodies) {
            JsonReader reader = in.Again(body.text);
            ReadBody(*body.component, reader, roots);
        }
    }
    void ReadBody(Component& component, JsonReader& reader, const std::vector<SceneObject*>& roots) {
        reader.m_FindReference = [&](const TypeInfo& wanted, std::string_view path) -> Object* {
            return FindReference(component.Host(), roots, wanted, path);
        };
        const TypeInfo& type = component.Type();
        // The look is read before the component's own members, so these win wherever both set the
        // same one.
        if (const std::string look = LookIn(reader); !look.empty()) {
            const std::string* text = nullptr;
            for (const TypeInfo* at = &type; at && !text; at = at->base) text = LookOf(at->name, look);
            if (text) {
                JsonReader members(*text, Reading::Lenient, "styles.json");
                // Through ReadBody again, so a look can itself name a look to start from.
                ReadBody(component, members, roots);
            } else {
                LogError("{}, line {}: {} has no look {}", in.Name(), reader.Line(), type.name, look);
            }
        }
        if (!reader.BeginObject()) LogError("{}", reader.Failure());
        for (std::string key; reader.NextKey(key);) {
            if (reader.Peek() == JsonReader::Token::Null || key == "look") {
                reader.Skip();
            } else if (key == "enabled") {
                reader.Value(OpsOf<bool>(), &component.m_Enabled, key);
            } else if (const zel::Member* member = type.Find(key); member && member->ops) {
                reader.Value(*member->ops, member->In(&component), key);
            } else {
                LogError("{}, line {}: {} has no member {}", in.Name(), reader.Line(), type.name, key);
                reader.Skip();
            }
        }
        if (!reader.Failure().empty()) LogError("{}", reader.Failure());
    }
    static std::string LookIn(const JsonReader& body) {
        JsonReader ahead = body;
        std::string look;
        if (ahead.BeginObject())
            for (std::string key; ahead.NextKey(key);) key == "look" ? ahead.Text(look) : ahead.Skip();
        return look;
    }

    // References that nobody has set lead to the things below that are called like them; "m_Label_Name" is found as
    // "Label_Name", too.
    static void BindByName(SceneObject& object) {
        for (const auto& component : object.m_Components)
            for (const TypeInfo* type = &component->Type(); type; type = type->base)
                for (const zel::Member& member : type->members)
                    if (member.ops && !member.hidden) Bind(*component, member);
        for (const auto& child : object.m_Children) BindByName(*child);
    }
    static void Bind(Component& component, const zel::Member& member) {
        const SceneObject& host = component.Host();
        if (member.ops->kind == ValueKind::Reference) {
            auto* reference = static_cast<RefBase*>(member.In(&component));
            if (reference->GetObject()) return;
            if (const Ref<SceneObject> named = FindNamed(host, member.name))
                reference->SetObject(PartOf(*named, member.ops->type()));
        } else if (member.ops->kind == ValueKind::References) {
            // The list's element type is known only to ops, so it is written out as JSON to see
            // whether it is empty.
            JsonWriter present;
            member.ops->write(present, member.In(&component));
            if (present.Out() != "[]") return;
            std::vector<Object*> found;
            const auto add = [&](const Ref<SceneObject>& object) {
                Object* part = object ? PartOf(*object, member.ops->type()) : nullptr;
                if (part) found.push_back(part);
                return part != nullptr;
            };
            // "Stars0", "Stars1" …, or all that stand below "Stars".
            const int first = FindNamed(host, fmt::format("{}0", member.name)) ? 0 : 1;
            // Counts up until a number is missing or its object lacks the wanted part: with
            // "Stars1", "Stars2" and "Stars4", two are found.
            for (int i = first; add(FindNamed(host, fmt::format("{}{}", member.name, i)));) ++i;
            if (found.empty())
                if (const Ref<SceneObject> all = FindNamed(host, member.name))
                    for (const Ref<SceneObject>& child : all->Children()) add(child);
            if (found.empty()) return;
            // The list is filled through ops, too: the text holds one string for each found
            // object, three giving three, and the reader's callback ignores them and hands out the
            // objects in order.
            std::string names = "[";
            for (std::size_t i = 0; i < found.size(); ++i) names += i ? ",\"\"" : "\"\"";
            names += "]";
            JsonReader list(names);
            auto next = found.begin();
            list.m_FindReference = [&](const TypeInfo&, std::string_view) { return *next++; };
            member.ops->read(list, member.In(&component));
        }
    }
    static Ref<SceneObject> FindNamed(const SceneObject& host, std::string_view name) {
        // For "m_Label_Name" this tries the full name, then "Label_Name"; for "_Title", the full
        // name, then "Title". The first hit counts.
        for (const std::string_view prefix : {"", "m_", "_"})
            if (name.starts_with(prefix))
                if (const Ref<SceneObject> found = host.FindBelow(name.substr(prefix.size()))) return found;
        return {};
    }
    // The wanted component of an object; a price tag's label stands below it.
    static Object* PartOf(SceneObject& object, const TypeInfo& wanted) {
        if (&wanted == &SceneObject::StaticType()) return &object;
        if (Component* own = object.FindComponent(wanted)) return own;
        return object.FindComponentBelow(wanted, true);
    }

    static Object* FindReference(SceneObject& from, const std::vector<SceneObject*>& roots, const TypeInfo& wanted,
                                 std::string_view path) {
        Ref<SceneObject> object;
        if (path.starts_with('@')) {
            object = FindTemplate(path.substr(1));
        } else if (path == ".") {
            object = &from;
        } else {
            // Nearest first: below the referring object, then each root in turn, by its own name
            // and then below it. Of equal names the first found wins.
            object = from.FindBelow(path);
            for (SceneObject* root : roots) {
                if (!object && root->m_Name == path) object = root;
                if (!object) object = root->FindBelow(path);
            }
        }
        return object ? PartOf(*object, wanted) : nullptr;
    }

    // -----------------------------------------------------------------------------------------------------------------

    using Copies = std::unordered_map<const Object*, Object*>;

    // First pass of a copy: makes the objects and bare components in the order of the original,
    // which CopyComponents relies on, and notes which copy belongs to which original.
    static void CopyTree(const SceneObject& from, SceneObject& to, Copies& copies) {
        copies.emplace(&from, &to);
        to.m_Name = from.m_Name;
        to.m_Tag = from.m_Tag;
        to.m_Layer = from.m_Layer;
        to.m_ActiveSelf = from.m_ActiveSelf;
        to.m_Position = from.m_Position;
        to.m_Rotation = from.m_Rotation;
        to.m_Scale = from.m_Scale;
        for (const auto& component : from.m_Components) {
            auto* copy = static_cast<Component*>(component->Type().create());
            to.m_Components.emplace_back(copy);
            copy->m_Host = &to;
            copy->m_Enabled = component->m_Enabled;
            copies.emplace(component.get(), copy);
        }
        to.m_Children.reserve(from.m_Children.size());
        for (const auto& child : from.m_Children) {
            to.m_Children.push_back(NewObject());
            to.m_Children.back()->m_Parent = &to;
            CopyTree(*child, *to.m_Children.back(), copies);
        }
    }

    static void CopyInto(const SceneObject& from, SceneObject& to) {
        Copies copies;
        CopyTree(from, to, copies);
        CopyContext context;
        // A target inside the copied tree is swapped for its copy; one outside, another template
        // for instance, or null stays as it is.
        context.redirect = [&](Object* target) {
            const auto it = copies.find(target);
            return it == copies.end() ? target : it->second;
        };
        CopyComponents(from, to, context);
    }

    static void CopyComponents(const SceneObject& from, SceneObject& to, CopyContext& context) {
        for (std::size_t i = 0; i < from.m_Components.size(); ++i)
            CopyMembers(context, from.m_Components[i]->Type(), to.m_Components[i].get(), from.m_Components[i].get());
        for (std::size_t i = 0; i < from.m_Children.size(); ++i)
            CopyComponents(*from.m_Children[i], *to.m_Children[i], context);
    }

    static Ref<SceneObject> Copy(const SceneObject& original, const Ref<SceneObject>& parent) {
        std::unique_ptr<SceneObject> copy = NewObject();
        SceneObject* made = copy.get();
        CopyInto(original, *made);
        made->m_Parent = parent.Get();
        if (!parent) made->m_Scene = world::Get().activeScene;
        (parent ? parent->m_Children : world::Get().roots).push_back(std::move(copy));
        // Last, because waking runs components' code, which may look at the parent, the scene or
        // the list of roots.
        made->RefreshActive();
        return made;
    }
};

static std::vector<std::unique_ptr<SceneObject>> BuildFilled(std::string_view name, std::string_view text) {
    JsonReader in(text, Reading::Lenient, name);
    TemplateBuilder builder(in);
    std::vector<std::unique_ptr<SceneObject>> roots;
    const auto read = [&] {
        roots.push_back(TemplateBuilder::NewObject());
        builder.ReadObject(*roots.back());
    };
    if (in.Peek() == JsonReader::Token::Array) {
        in.BeginArray();
        while (in.NextItem()) read();
    } else {
        read();
    }
    // A failure of the outer reader discards all that was built, unlike a failure within a child,
    // which is just logged.
    if (!in.Failure().empty()) {
        LogError("{}", in.Failure());
        return {};
    }
    std::vector<SceneObject*> all;
    for (const auto& root : roots) all.push_back(root.get());
    builder.ReadMembers(all);
    // After ReadMembers, so written references go before found ones; the finisher then sees both.
    for (SceneObject* root : all) TemplateBuilder::BindByName(*root);
    if (g_Finisher)
        for (SceneObject* root : all) g_Finisher(*root);
    return roots;
}

std::vector<std::unique_ptr<SceneObject>> BuildTemplate(std::string_view name, std::string_view text) {
    return BuildFilled(name, FillPart(name, text, {}));
}

// Keeps the first root only; the world owns it and the caller gets a reference. A root without a
// name takes the last piece of the path: "Prefab/UI/Row" gives "Row", and without a slash npos + 1
// wraps to 0, which gives the whole name.
static Ref<SceneObject> ReadFilled(std::string_view name, std::string_view text) {
    auto roots = BuildFilled(name, text);
    if (roots.empty()) return {};
    SceneObject* root = roots.front().get();
    if (root->Name().empty()) root->SetName(name.substr(name.rfind('/') + 1));
    world::Get().templates.push_back(std::move(roots.front()));
    return root;
}
Ref<SceneObject> ReadTemplate(std::string_view name, std::string_view text) {
    return ReadFilled(name, FillPart(name, text, {}));
}

Ref<SceneObject> FindTemplate(std::string_view path) { return TemplateBuilder::Find(path, {}); }

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent) {
    // A null parent that still has an id once led to an object that is gone, so nothing is made; a
    // parent that was never given has none, and the copy becomes a root.
    const bool lost = !original || (!parent && parent.InstanceId());
    return lost ? Ref<SceneObject>() : TemplateBuilder::Copy(*original, parent);
}

void SetTemplateFinisher(std::function<void(SceneObject&)> finisher) { g_Finisher = std::move(finisher); }

// Destroys the templates, as the world owns them. Copies made earlier are objects of their own and
// stay.
void ForgetTemplates() {
    ForgetParts();
    Known().clear();
    world::Get().templates.clear();
}

}  // namespace zel
