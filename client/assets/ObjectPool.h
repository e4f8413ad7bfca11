#pragma once

#include "stage/core/Object.h"
#include "stage/core/Template.h"

#include <map>

/// What a pooled component of the map or the interface has to offer. Whoever takes a copy sets IsUsed; the copy gives itself back.
class IPooledObject {
public:
    virtual ~IPooledObject() = default;

    bool IsUsed = false;
    /// Becomes as it was, and goes back by ObjectPool::ReturnObject.
    virtual void ReturnToPool() = 0;
};

/// Keeps copies of templates for what lives only for a moment: smoke, signs, the houses of towns. A scene has one, and names in
/// startData what it needs:
///
///     Pool:
///       ObjectPool startData=[{prefab=<map/Puff>} {prefab=<map/House> spawnCount=100}]
///
/// A copy comes switched off and unmarked. Who takes it marks it used if it is an IPooledObject, puts it where it belongs, and
/// switches it on; who asks again before gets the same one.
///
///     if (Puff* const puff = ObjectPool::GetPooledObject<Puff>("Puff")) puff->Show(tile);
class ObjectPool : public Kind<ObjectPool> {
public:
    /// What an empty pool does.
    NESTED_ENUMERATION(SpawnSettings, int32_t, None = 0, CreateIfNull = 1);
    struct PoolData {
        const Template* prefab = nullptr; // its object's name is the pool's id
        int spawnCount = 1;
        SpawnSettings spawnSettings = SpawnSettings::CreateIfNull;
        FIELDS_OF(PoolData, prefab, spawnCount, spawnSettings)
    };

    std::vector<PoolData> startData;
    FIELDS_OF(ObjectPool, startData)

    /// Null when there is no such pool, or when it is empty and makes no more.
    static Object* GetPooledObject(std::string_view id);
    /// From the pool of that template, which is made when there is none.
    static Object* GetPooledObject(const Template& prefab, SpawnSettings spawnSettings);
    template<class T> static T* GetPooledObject(std::string_view id) { return As<T>(GetPooledObject(id)); }
    template<class T> static T* GetPooledObject(const Template& prefab, SpawnSettings spawnSettings)
    {
        return As<T>(GetPooledObject(prefab, spawnSettings));
    }

    /// Takes a copy back into the pool whose name it has. Without any pool nothing happens.
    static void ReturnObject(Object& copy);
    static void ReturnObject(IPooledObject& copy) { ReturnObject(dynamic_cast<Component&>(copy).object); }
    /// Every copy of that class that is in use gives itself back.
    template<class T> static void ReturnAll()
    {
        ReturnAll([](const Object& prefab) { return prefab.Get<T>() != nullptr; });
    }

    void OnCreated() override;

private:
    /// What each copy carries.
    struct Copy : Kind<Copy> {
        size_t place = 0; // in its pool
        IPooledObject* pooled = nullptr;
        bool IsFree() const { return pooled ? !pooled->IsUsed : !object.IsActive(); }
    };
    struct Pool {
        const Template& prefab;
        SpawnSettings spawnSettings;
        std::vector<Ref<Copy>> copies;
        size_t firstFree = 0; // all before it are used, or gone with their parents: a town takes hundreds in a row
    };

    template<class T> static T* As(Object* copy) { return copy ? copy->Get<T>() : nullptr; }
    static void ReturnAll(bool (*isMeant)(const Object& prefab));
    Pool& AddPool(const Template& prefab, SpawnSettings spawnSettings);
    Object& AddCopy(Pool& pool);
    Object* Take(Pool& pool);

    std::map<std::string, Pool, std::less<>> pools;
    static inline Ref<ObjectPool> instance;
};
