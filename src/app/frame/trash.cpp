#include "app/frame/trash.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ObjectTrashBox)
FIELDS(Pool, Template, maxCount)
FIELDS(ObjectPool)

void ObjectTrashBox::Add(Ref<SceneObject> object) {
    if (!object) return;
    object->SetActive(false);
    object->SetParent(&Host());
    trashObjects.push_back(object);
}

void ObjectTrashBox::Add(const std::vector<Ref<SceneObject>>& objects) {
    for (const Ref<SceneObject>& object : objects) Add(object);
}

void ObjectTrashBox::Clean() {
    for (int i = 0; i < FRAME_TRASH_MAX && !trashObjects.empty(); ++i) {
        if (trashObjects.front()) trashObjects.front()->Destroy();
        trashObjects.pop_front();
    }
}

void ObjectTrashBox::CleanAll() {
    for (const Ref<SceneObject>& object : std::exchange(trashObjects, {}))
        if (object) object->Destroy();
}

void Pool::Initialize(Ref<SceneObject> object, int count) {
    Template = object;
    maxCount = count;
}

void Pool::OnCreate() {
    for (int i = 0; Template && i < maxCount; ++i) {
        const Ref<SceneObject> copy = Instantiate(Template, &Host());
        copy->SetActive(false);
        m_Queue.push_back(copy);
    }
}

Ref<SceneObject> Pool::Get() {
    while (!m_Queue.empty()) {
        const Ref<SceneObject> copy = m_Queue.front();
        m_Queue.pop_front();
        if (copy) return copy;
    }
    return Instantiate(Template, &Host());
}

void Pool::Release(Ref<SceneObject> object) {
    // Queued twice, one copy would be handed to two users.
    if (std::find(m_Queue.begin(), m_Queue.end(), object) != m_Queue.end())
        return LogError("Internal error. Trying to destroy object that is already released to pool.");
    m_Queue.push_back(object);
}

Ref<ObjectPool> ObjectPool::Instance() {
    static Ref<ObjectPool> instance;
    if (!instance) instance = World::FindComponent<ObjectPool>();
    if (!instance) instance = SceneObject::New("ObjectPool")->Add<ObjectPool>();
    return instance;
}

Ref<SceneObject> ObjectPool::GetObject(Ref<SceneObject> object, Vec2 position, Vec3 rotation) {
    std::vector<Ref<SceneObject>>& copies = pooledObjects[object->InstanceId()];
    std::erase_if(copies, [](const Ref<SceneObject>& copy) { return !copy; });
    const auto it = std::find_if(copies.begin(), copies.end(), [](const auto& copy) { return !copy->Active(); });
    const Ref<SceneObject> copy = it != copies.end() ? *it : copies.emplace_back(Instantiate(object, &Host()));
    copy->SetPosition({position.x, position.y, 0});
    copy->SetRotation(rotation);
    copy->SetActive(true);
    return copy;
}

}  // namespace zel
