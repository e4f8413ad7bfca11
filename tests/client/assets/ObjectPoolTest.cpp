/*
 * Checks how ObjectPool lends out copies of templates, takes them back and copes with those
 * destroyed meanwhile. The fixture makes one pool of exactly two embers, which are marked by
 * IsUsed, and one of stones, which have no such mark and count as used while active. Pools are
 * found by the name of the object.
 */
#include "client/assets/ObjectPool.h"

#include "client/assets/Classes.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/StageTest.h"

class Ember : public Kind<Ember>, public IPooledObject {
public:
    int heat = 0;
    FIELDS_OF(Ember, heat)
    void ReturnToPool() override
    {
        // The next user gets this same object, so whatever was changed must be put back first.
        heat = 0;
        ObjectPool::ReturnObject(*this);
    }
};

class Pools : public StageTest {
protected:
    Pools()
    {
        // The classes must be known before templates that name them are made.
        KnowAssets();
        Know<Ember>();
        Template::Define("test/Ember", "Ember:\n  Ember\n");
        Template::Define("test/Stone", "Stone:\n");
        Make("[{prefab=<test/Ember> spawnCount=2 spawnSettings=None} {prefab=<test/Stone>}]");
    }
    static Object& Make(const std::string& startData)
    {
        return Template::Define("test/Pool", "Pool:\n  ObjectPool startData=" + startData + "\n").Make();
    }
    static Ember* Take()
    {
        Ember* const ember = ObjectPool::GetPooledObject<Ember>("Ember");
        // The pool doesn't mark what it hands out; without this the next call would give the same
        // ember again.
        if (ember) ember->IsUsed = true;
        return ember;
    }

    LogRecorder log;
};

TEST_F(Pools, CopiesAreUsedAgain)
{
    Ember* const first = ObjectPool::GetPooledObject<Ember>("Ember");
    ASSERT_TRUE(first);
    EXPECT_FALSE(first->object.IsActive());
    EXPECT_EQ(Take(), first) << "nobody had marked it";
    Ember* const second = Take();
    EXPECT_NE(second, first);
    EXPECT_EQ(Take(), nullptr) << "this pool makes no more";

    Object& town = Object::Make("Town");
    // Put below another object and switched on, as a user would do; the return has to undo both.
    first->object.SetParent(&town);
    first->object.SetActive(true);
    first->ReturnToPool();
    EXPECT_FALSE(first->object.IsActive());
    EXPECT_FALSE(first->object.IsBelow(town));
    EXPECT_EQ(Take(), first);

    // With its new name it matches no pool, so the return logs an error and leaves it switched on.
    second->object.name = "Ash";
    second->object.SetActive(true);
    second->ReturnToPool();
    EXPECT_TRUE(second->object.IsActive());
    EXPECT_THAT(log.lines,
                testing::ElementsAre("Error: Trying to return pooled object with no pool, object name : Ash :: name Ash"));
    EXPECT_EQ(ObjectPool::GetPooledObject("Lava"), nullptr);
}

TEST_F(Pools, WhatIsOnlySwitchedOnIsUsed)
{
    Object* const first = ObjectPool::GetPooledObject("Stone");
    first->SetActive(true);
    Object* const second = ObjectPool::GetPooledObject(Template::Get("test/Stone"), ObjectPool::SpawnSettings::None);
    ASSERT_TRUE(second) << "the pool was there, and makes more";
    EXPECT_NE(second, first);
    ObjectPool::ReturnObject(*first);
    EXPECT_EQ(ObjectPool::GetPooledObject("Stone"), first);

    const Template& leaf = Template::Define("test/Leaf", "Leaf:\n");
    // Without a pool and without leave to make one there is nothing to give. That answer is
    // remembered, so CreateIfNull comes too late.
    EXPECT_EQ(ObjectPool::GetPooledObject(leaf, ObjectPool::SpawnSettings::None), nullptr);
    EXPECT_EQ(ObjectPool::GetPooledObject(leaf, ObjectPool::SpawnSettings::CreateIfNull), nullptr) << "it has been decided";
}

TEST_F(Pools, CopiesThatWentWithTheirParentsAreForgotten)
{
    Make("[{prefab=<test/Ember>}]"); // takes the place of the other
    for (int round = 0; round < 20; ++round) {
        Object& town = Object::Make("Town");
        std::vector<Ember*> embers;
        for (int i = 0; i < 50; ++i) {
            embers.push_back(Take());
            ASSERT_EQ(embers.back()->heat, 0);
            embers.back()->heat = 1;
            embers.back()->object.SetParent(&town);
        }
        // Returns 17 of the 50, numbers 0, 3 and so on to 48. The other 33 are destroyed with the
        // town, and the pool must not hand them out in the next round.
        for (int i = 0; i < 50; i += 3) embers[i]->ReturnToPool();
        town.Destroy();
        Run();
    }
    Ember* const left = Take();
    // Unused copies lie below their pool, so the parent of one that was never moved is the pool.
    left->object.Parent()->Destroy(); // the pool itself
    Run();
    EXPECT_EQ(Take(), nullptr);
    ObjectPool::ReturnObject(Object::Make("Ember")); // nobody minds
    EXPECT_THAT(log.lines, testing::IsEmpty());
    EXPECT_THAT(journal.entries, testing::IsEmpty());
}
