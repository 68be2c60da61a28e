/*
 * Fills what a template left open, so that a screen can be shown and used before its layout is
 * complete. Finish walks the components below a root; for each, FinishComponent makes children for
 * empty references and lists, and buttons for click operations that nothing calls. Components made
 * on the way are finished in turn, one level deeper, and then the host's new children are set out
 * in rows. InstallTemplateFinisher hands Finish to the template code.
 */
#include "engine/widget/finisher.h"

#include "engine/base/log.h"
#include "engine/object/template.h"
#include "engine/record/json.h"
#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"

namespace zel {

namespace {

constexpr int kWidth = 1120, kGap = 14;

// "Label_Title" and "m_Label_Title" both say "Title".
std::string Caption(std::string_view name) {
    // Each prefix is tried once, in this order, so "m_" has to stand before "Label_". A name that
    // is nothing but a prefix stays whole.
    for (const std::string_view prefix :
         {"m_", "_", "Label_", "Btn_", "Button_", "Sprite_", "Obj_", "Tex_", "OnClick", "OnChange"})
        if (name.starts_with(prefix) && name.size() > prefix.size()) name.remove_prefix(prefix.size());
    return std::string(name);
}

// Serves one component; what it makes hangs below that component's host.
struct Finisher {
    // Children made for one component, to be placed when all are known.
    std::vector<Ref<SceneObject>> made;
    // How many made components lie between this one and the template's own, which have 0.
    int depth;

    Ref<SceneObject> Child(SceneObject& parent, std::string_view name) {
        LogInfo("{} leaves {} open", parent.Name(), name);
        const Ref<SceneObject> child = SceneObject::New(name, &parent);
        made.push_back(child);
        return child;
    }

    // Gives the object to put into the reference: the child itself or a component on it. A class
    // that can't be created gives null, though its child remains.
    Object* Make(SceneObject& host, const TypeInfo& wanted, std::string_view name) {
        const Ref<SceneObject> child = Child(host, name);
        if (&wanted == &SceneObject::StaticType()) return child.Get();
        // A plain Widget is wanted where any kind will do, so a Sprite stands in.
        const TypeInfo& type = &wanted == &Widget::StaticType() ? Sprite::StaticType() : wanted;
        if (!type.create) return nullptr;
        const Ref<Component> component = child->Add(type);
        if (auto* label = dynamic_cast<Label*>(component.Get())) {
            label->text = Caption(name);
            label->width = 260;
            label->height = 40;
            label->fontSize = 24;
            label->depth = 10;
        } else if (auto* sprite = dynamic_cast<Sprite*>(component.Get())) {
            sprite->sprite = Caption(name);
            sprite->width = sprite->height = 80;
            sprite->depth = 5;
        }
        // Finished before the caller arranges its row, so the bounds measured there include what
        // is made here.
        FinishComponent(*component, depth + 1);
        return component.Get();
    }

    // Goes by the operation's name alone, and a handler for press or release counts as well as one
    // for clicks.
    static bool IsCalled(const SceneObject& root, std::string_view operation) {
        for (const Ref<EventTrigger>& trigger : root.GetAllBelow<EventTrigger>(true))
            for (const HandlerList* list : {&trigger->onClick, &trigger->onPress, &trigger->onRelease})
                for (const Handler& handler : list->Handlers())
                    if (handler.operation == operation) return true;
        return false;
    }

    void Button(SceneObject& host, const char* operation) {
        const Ref<SceneObject> button = Child(host, operation);
        const Ref<Sprite> back = button->Add<Sprite>();
        back->atlas = Atlas::Find("Common");
        back->sprite = "button";
        back->width = 260;
        back->height = 64;
        back->depth = 5;
        const Ref<Label> label = SceneObject::New("Label", button)->Add<Label>();
        label->text = Caption(operation);
        label->width = 230;
        label->height = 50;
        label->fontSize = 24;
        label->depth = 10;
        button->Add<TouchArea>();
        Handler handler;
        handler.operation = operation;
        button->Add<EventTrigger>()->onClick.Add(handler);
    }

    // From the left to the right and down, around the object's own place.
    void Arrange(const SceneObject& host) {
        // x and y are where the next child goes, line the greatest height in the row so far.
        float x = 0, y = 0, line = 0;
        for (const Ref<SceneObject>& child : made) {
            Rect bounds = BoundsBelow(*child, host);
            // Without a width there is nothing to see, and it takes no place in the row.
            if (bounds.width <= 0) continue;
            // Children 260 wide start at 0, 274, 548 and 822; a fifth would end at 1356, past
            // 1120, and begins a new row. One wider than a row still gets its place, as x is 0
            // there.
            if (x > 0 && x + bounds.width > kWidth) {
                x = 0;
                y -= line + kGap;
                line = 0;
            }
            const Vec3 at = child->Position();
            // Moves the child by its bounds, not its origin: its left edge comes to x - 560 and
            // its top to y + 300.
            child->SetPosition({at.x + x - bounds.x - kWidth / 2, at.y + y - bounds.y - bounds.height + 300, 0});
            x += bounds.width + kGap;
            line = std::max(line, bounds.height);
        }
    }

    static void FinishComponent(Component& component, int depth) {
        if (depth > 6) return;  // a class that refers to its own kind
        Finisher finisher{{}, depth};
        SceneObject& host = component.Host();
        for (const TypeInfo* type = &component.Type(); type; type = type->base) {
            for (const Member& member : type->members) {
                if (member.invoke) {
                    const std::string_view name = member.name;
                    // A bare "OnClick" gets no button. One made for a class is found again when
                    // its base has an operation of that name, so there is no second.
                    if (name.starts_with("OnClick") && name.size() > 7 && !member.optional && !IsCalled(host, name))
                        finisher.Button(host, member.name);
                } else if (member.optional || member.hidden) {
                    continue;
                } else if (member.ops->kind == ValueKind::Reference) {
                    auto* reference = static_cast<RefBase*>(member.In(&component));
                    if (!reference->GetObject())
                        reference->SetObject(finisher.Make(host, member.ops->type(), member.name));
                } else if (member.ops->kind == ValueKind::References && member.count > 0) {
                    // The type of the list is unknown here, so its JSON tells whether it is empty,
                    // and reading names back fills it. "Btn_Item" with a count of 2 reads
                    // ["Btn_Item0","Btn_Item1"], and each name makes a child.
                    JsonWriter present;
                    member.ops->write(present, member.In(&component));
                    if (present.Out() != "[]") continue;
                    std::string names = "[";
                    for (int i = 0; i < member.count; ++i)
                        names += fmt::format("{}\"{}{}\"", i ? "," : "", member.name, i);
                    names += "]";
                    JsonReader list(names);
                    list.m_FindReference = [&](const TypeInfo& wanted, std::string_view name) {
                        return finisher.Make(host, wanted, name);
                    };
                    member.ops->read(list, member.In(&component));
                }
            }
        }
        finisher.Arrange(host);
    }
};

void Finish(SceneObject& root) {
    // Collected before anything is made: the new components are finished by Make and must not come
    // up again here.
    std::vector<Ref<Component>> components = root.GetAllBelow<Component>(true);
    for (const Ref<Component>& component : components) Finisher::FinishComponent(*component, 0);
}

}  // namespace

void InstallTemplateFinisher() { SetTemplateFinisher(Finish); }

}  // namespace zel
