/*
 * Keeps objects in two queues so that making or destroying many does not fall on one frame.
 * ObjectTrashBox hides what it receives under its own host, and each call of Clean destroys from
 * the front, oldest first, while CleanAll empties the queue at once. Pool makes its copies when it
 * is created, hands them out from the front and takes them back at the end.
 */
#include "app/frame/trash.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ObjectTrashBox)
FIELDS(Pool, Template, maxCount)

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
    // The queue is emptied before the first Destroy, so the loop walks a detached list that
    // nothing can change meanwhile.
    for (const Ref<SceneObject>& object : std::exchange(trashObjects, {}))
        if (object) object->Destroy();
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
        // A copy may have been destroyed while it waited; such entries are dropped.
        if (copy) return copy;
    }
    // When the queue runs dry a new copy is made, so maxCount is the starting stock and not a
    // limit.
    return Instantiate(Template, &Host());
}

void Pool::Release(Ref<SceneObject> object) {
    // Queued twice, one copy would be handed to two users.
    if (std::find(m_Queue.begin(), m_Queue.end(), object) != m_Queue.end())
        return LogError("Internal error. Trying to destroy object that is already released to pool.");
    m_Queue.push_back(object);
}

}  // namespace zel
