#include "engine/object/template.h"

#include <charconv>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/world_state.h"
#include "engine/record/copy.h"
#include "engine/record/json.h"

namespace zel {

namespace {
std::function<void(SceneObject&)> g_Finisher;
std::unordered_map<std::string, Ref<SceneObject>>& Known() {
    static auto* known = new std::unordered_map<std::string, Ref<SceneObject>>;
    return *known;
}
}  // namespace

// Builds in two passes: all objects and components first, then the members, whose references lead anywhere among them.
struct TemplateBuilder {
    explicit TemplateBuilder(JsonReader& reader) : in(reader) {}

    JsonReader& in;
    struct Body {
        Component* component;
        std::string_view text;
    };
    std::vector<Body> bodies;

    static std::unique_ptr<SceneObject> NewObject() { return std::unique_ptr<SceneObject>(new SceneObject("")); }

    static Component* AddComponent(SceneObject& object, const TypeInfo& type) {
        if (Component* present = object.FindComponent(type)) return present;
        object.m_Components.emplace_back(static_cast<Component*>(type.create()));
        object.m_Components.back()->m_Host = &object;
        return object.m_Components.back().get();
    }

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

    // Of an object's text, wherever it stands in there.
    std::string TextIn(std::string_view object, std::string_view wanted) {
        JsonReader ahead = in.Again(object);
        std::string text;
        ahead.BeginObject();
        for (std::string key; ahead.NextKey(key);) key == wanted ? ahead.Text(text) : ahead.Skip();
        return text;
    }

    // What the object starts as, before anything else is read.
    void StartAs(SceneObject& object, const std::string& path) {
        const Ref<SceneObject> base = FindTemplate(path);
        if (!base) return LogError("{}, line {}: there is no template {}", in.Name(), in.Line(), path);
        if (!object.m_Components.empty() || !object.m_Children.empty())
            return LogError("{}, line {}: {} is there already and can't become a {}", in.Name(), in.Line(),
                            object.m_Name, path);
        CopyInto(*base, object);
    }

    template <class T>
    T Member(T value) {
        in.Value(OpsOf<T>(), &value, "placement");
        return value;
    }

    void ReadObject(SceneObject& object) {
        if (const std::string path = TextIn(in.Rest(), "template"); !path.empty()) StartAs(object, path);
        if (!in.BeginObject()) return;
        for (std::string key; in.NextKey(key);) {
            if (key == "name") {
                object.m_Name = Member(object.m_Name);
            } else if (key == "tag") {
                object.m_Tag = Member(object.m_Tag);
            } else if (key == "layer") {
                object.SetLayer(Member(object.m_Layer), true);
            } else if (key == "active") {
                object.m_ActiveSelf = Member(object.m_ActiveSelf);
            } else if (key == "at") {
                object.SetPosition(Member(object.m_Position));
            } else if (key == "turn") {
                object.SetRotation(in.Peek() == JsonReader::Token::Array ? Member(object.m_Rotation)
                                                                         : Vec3{0, 0, Member(0.f)});
            } else if (key == "scale") {
                if (in.Peek() == JsonReader::Token::Array)
                    object.SetScale(Member(object.m_Scale));
                else
                    object.SetScale(Member(1.f));
            } else if (key == "template") {
                in.Skip();
            } else if (key == "children") {
                if (!in.BeginArray()) return;
                while (in.NextItem()) {
                    const std::string_view raw = in.Raw();
                    if (!in.Failure().empty()) return;
                    JsonReader child = in.Again(raw);
                    TemplateBuilder builder(child);
                    builder.ReadObject(ChildNamed(object, TextIn(raw, "name")));
                    if (!child.Failure().empty()) LogError("{}", child.Failure());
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
            reader.m_FindReference = [&](const TypeInfo& wanted, std::string_view path) -> Object* {
                return FindReference(body.component->Host(), roots, wanted, path);
            };
            const TypeInfo& type = body.component->Type();
            bool enabled = true;
            if (!reader.BeginObject()) LogError("{}", reader.Failure());
            for (std::string key; reader.NextKey(key);) {
                if (key == "enabled") {
                    reader.Value(OpsOf<bool>(), &enabled, key);
                } else if (const zel::Member* member = type.Find(key); member && member->ops) {
                    reader.Value(*member->ops, member->In(body.component), key);
                } else {
                    LogError("{}, line {}: {} has no member {}", in.Name(), reader.Line(), type.name, key);
                    reader.Skip();
                }
            }
            body.component->m_Enabled = enabled;
            if (!reader.Failure().empty()) LogError("{}", reader.Failure());
        }
    }

    static Object* FindReference(SceneObject& from, const std::vector<SceneObject*>& roots, const TypeInfo& wanted,
                                 std::string_view path) {
        Ref<SceneObject> object;
        if (path.starts_with('@')) {
            object = FindTemplate(path.substr(1));
        } else if (path == ".") {
            object = &from;
        } else {
            object = from.FindBelow(path);
            for (SceneObject* root : roots) {
                if (!object && root->m_Name == path) object = root;
                if (!object) object = root->FindBelow(path);
            }
        }
        if (!object || &wanted == &SceneObject::StaticType()) return object.Get();
        return object->FindComponent(wanted);
    }

    // -----------------------------------------------------------------------------------------------------------------

    using Copies = std::unordered_map<const Object*, Object*>;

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
        made->RefreshActive();
        return made;
    }
};

std::vector<std::unique_ptr<SceneObject>> BuildTemplate(std::string_view name, std::string_view text) {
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
    if (!in.Failure().empty()) {
        LogError("{}", in.Failure());
        return {};
    }
    std::vector<SceneObject*> all;
    for (const auto& root : roots) all.push_back(root.get());
    builder.ReadMembers(all);
    if (g_Finisher)
        for (SceneObject* root : all) g_Finisher(*root);
    return roots;
}

Ref<SceneObject> ReadTemplate(std::string_view name, std::string_view text) {
    auto roots = BuildTemplate(name, text);
    if (roots.empty()) return {};
    SceneObject* root = roots.front().get();
    if (root->Name().empty()) root->SetName(name.substr(name.rfind('/') + 1));
    world::Get().templates.push_back(std::move(roots.front()));
    return root;
}

Ref<SceneObject> FindTemplate(std::string_view path) {
    const auto [it, fresh] = Known().try_emplace(std::string(path));
    if (!fresh) return it->second;
    const std::string key = it->first;
    const std::optional<std::string> text = ReadAsset(key + ".json");
    if (!text) return {};
    const Ref<SceneObject> found = ReadTemplate(key, *text);
    return Known()[key] = found;
}

Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent) {
    const bool lost = !original || (!parent && parent.InstanceId());
    return lost ? Ref<SceneObject>() : TemplateBuilder::Copy(*original, parent);
}

void SetTemplateFinisher(std::function<void(SceneObject&)> finisher) { g_Finisher = std::move(finisher); }

void ForgetTemplates() {
    Known().clear();
    world::Get().templates.clear();
}

}  // namespace zel
