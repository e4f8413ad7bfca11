/*
 * Hands out copies of templates and takes them back, so that they are reused instead of made anew.
 * Each pool is found by the name of its template's object, both when a copy is asked for and when
 * it returns. A copy remembers its place in the pool, and firstFree tells where the search for a
 * free one starts; both have to stay right whenever the list of copies changes.
 */
#include "client/assets/ObjectPool.h"

#include "base/Log.h"

void ObjectPool::OnCreated()
{
    // The newest pool wins: the object of an earlier one is destroyed before this one takes over.
    if (instance) instance->object.Destroy();
    instance = this;
    for (const PoolData& data : startData) {
        if (!data.prefab) throw DerevuvoException("A pool has no prefab");
        Pool& pool = AddPool(*data.prefab, data.spawnSettings);
        for (int i = 0; i < data.spawnCount; ++i) AddCopy(pool);
    }
}

ObjectPool::Pool& ObjectPool::AddPool(const Template& prefab, SpawnSettings spawnSettings)
{
    // ReturnObject looks for this same name, so a copy must not be renamed. The pool refers to the
    // template, which has to outlive it.
    const auto [pool, isNew] = pools.try_emplace(prefab.Original().name, Pool{prefab, spawnSettings, {}});
    if (!isNew) throw DerevuvoException("There are two pools with the name " + pool->first);
    return pool->second;
}

Object& ObjectPool::AddCopy(Pool& pool)
{
    std::vector<Ref<Copy>>& copies = pool.copies;
    // Those that remain move up, so their places are written anew: of four with the second gone,
    // the last goes from place 3 to 2, and the new copy gets 3.
    if (copies.size() == copies.capacity()) { // instead of growing for those that are gone
        std::erase_if(copies, [](const Ref<Copy>& copy) { return !copy; });
        for (size_t i = 0; i < copies.size(); ++i) copies[i]->place = i;
        pool.firstFree = 0;
    }
    Object& made = pool.prefab.Make(object);
    // A copy without an IPooledObject counts as free only while it is switched off.
    made.SetActive(false);
    Copy& copy = made.Add<Copy>();
    copy.place = copies.size();
    copy.pooled = made.Get<IPooledObject>();
    copies.push_back(copy);
    return made;
}

Object* ObjectPool::Take(Pool& pool)
{
    // Stops at the free copy without stepping past it, since it is not marked as used yet.
    for (; pool.firstFree < pool.copies.size(); ++pool.firstFree)
        if (const Copy* const copy = pool.copies[pool.firstFree].Get(); copy && copy->IsFree()) return &copy->object;
    return pool.spawnSettings == SpawnSettings::CreateIfNull ? &AddCopy(pool) : nullptr;
}

Object* ObjectPool::GetPooledObject(std::string_view id)
{
    if (!instance) return nullptr;
    const auto pool = instance->pools.find(id);
    return pool == instance->pools.end() ? nullptr : instance->Take(pool->second);
}

Object* ObjectPool::GetPooledObject(const Template& prefab, SpawnSettings spawnSettings)
{
    if (!instance) return nullptr;
    const auto pool = instance->pools.find(prefab.Original().name);
    return instance->Take(pool == instance->pools.end() ? instance->AddPool(prefab, spawnSettings) : pool->second);
}

void ObjectPool::ReturnObject(Object& copy)
{
    if (!instance || copy.IsGone()) return;
    const auto found = instance->pools.find(copy.name);
    if (found == instance->pools.end()) {
        Log::Error("Trying to return pooled object with no pool, object name : {0} :: name {1}", copy.name, copy.name);
        return;
    }
    copy.SetActive(false);
    // Away from its old parent, with which it would otherwise go.
    copy.SetParent(&instance->object);
    const Copy* const known = copy.Get<Copy>();
    if (!known) return;
    if (known->pooled) known->pooled->IsUsed = false;
    Pool& pool = found->second;
    // The place counts only if this very copy stands there. The search then starts no later than
    // here: with firstFree at 7, a return to place 3 sets it to 3.
    if (known->place < pool.copies.size() && pool.copies[known->place] == known)
        pool.firstFree = std::min(pool.firstFree, known->place);
}

void ObjectPool::ReturnAll(bool (*isMeant)(const Object& prefab))
{
    if (!instance) return;
    for (const auto& [id, pool] : instance->pools) {
        if (!isMeant(pool.prefab.Original())) continue;
        // Goes through a duplicate of the list, because AddCopy may clear out or enlarge the real
        // one meanwhile.
        for (const Ref<Copy>& copy : std::vector(pool.copies)) // who waited for one may take another
            if (copy && copy->pooled && copy->pooled->IsUsed) copy->pooled->ReturnToPool();
    }
}
