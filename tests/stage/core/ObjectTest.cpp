/*
 * Pins down when components hear their hooks, what a Ref still sees while its target is being
 * destroyed, how a copy redirects references, and in which order a frame calls everybody. Parrot
 * writes the hooks it hears into the global list said, and its callback lets a test change the
 * tree in the middle of a hook. Since said outlives a test, the tests that read it clear it first,
 * then let frames pass with Run and compare.
 */
#include "stage/core/Kind.h"
#include "stage/core/Waits.h"
#include "tests/support/StageTest.h"

namespace {

using testing::ElementsAre;

class ObjectTest : public StageTest {};

std::vector<std::string> said;

/// Says what it hears.
class Parrot : public Kind<Parrot> {
public:
    Ref<Object> friendly;
    std::vector<Ref<Parrot>> flock;
    int age = 0;
    // Not in FIELDS_OF, so a copy starts again from 0 while age is taken over.
    int secret = 0;
    FIELDS_OF(Parrot, friendly, flock, age)

    std::function<void(const std::string&)> then;

    // Logs before it calls back, so whatever the callback causes stands later in the list: lark
    // update, then egg created.
    void Say(const std::string& what)
    {
        said.push_back(object.name + " " + what);
        if (then) then(what);
    }
    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnStarted() override { Say("started"); }
    void Update() override { Say("update"); }
    void OnDisabled() override { Say("disabled"); }
    void OnDestroyed() override { Say("destroyed"); }
};

struct Singer {
    virtual ~Singer() = default;
};
class Lark : public Kind<Lark, Parrot>, public Singer {
public:
    // Puts larks before parrots in a frame even when the parrot was added first.
    static constexpr int ORDER = -1;
};

TEST_F(ObjectTest, HearsItsHooksInOrder)
{
    said.clear();
    Object& tree = Object::Make("tree");
    tree.SetActive(false);
    Object& branch = Object::Make("branch", &tree);
    branch.Add<Parrot>();
    tree.Add<Parrot>();
    EXPECT_TRUE(said.empty());
    tree.SetActive(true);
    EXPECT_THAT(said, ElementsAre("tree created", "branch created", "tree enabled", "branch enabled"));
    said.clear();
    Run();
    // Creating and enabling went from parent to child, but starting and updating follow the order
    // of adding, where branch came first.
    EXPECT_THAT(said, ElementsAre("branch started", "tree started", "branch update", "tree update"));
    said.clear();
    branch.SetActive(false);
    Run();
    EXPECT_THAT(said, ElementsAre("branch disabled", "tree update"));
    said.clear();
    branch.SetActive(true);
    Run();
    tree.Destroy();
    // Enabled again, the branch is not started a second time. Destroying finishes a parent,
    // disabled and destroyed, before its children.
    EXPECT_THAT(said, ElementsAre("branch enabled", "branch update", "tree update", "tree disabled", "tree destroyed",
                                  "branch disabled", "branch destroyed"));
}

TEST_F(ObjectTest, IsGoneAtOnceForEverybodyElse)
{
    Object& parent = Object::Make("parent");
    Object& child = Object::Make("child", &parent);
    Object& badge = Object::Make("badge", &child);
    const Ref<Parrot> parrot = child.Add<Parrot>();
    const Ref<Singer> singer = Object::Make("lark", &child).Add<Lark>();
    const Ref<Object> kept = badge;
    // Set after the parrot was enabled and with no frame before the end, so it hears just disabled
    // and destroyed.
    parrot->then = [&](const std::string& what) {
        if (what == "disabled") badge.SetParent(&parent);
        EXPECT_FALSE(parrot);
        EXPECT_TRUE(singer) << "the children are still there";
    };
    EXPECT_EQ(singer.Get(), child.Below<Singer>().at(0));
    child.Destroy();
    EXPECT_FALSE(singer);
    EXPECT_TRUE(kept) << "what a hook moves elsewhere lives on";
    EXPECT_THAT(parent.Children(), ElementsAre(&badge));
    EXPECT_EQ(parent.Find("child"), nullptr);
    EXPECT_TRUE(parent.Below<Parrot>().empty());
    EXPECT_THROW((*singer, 0), DerevuvoNullNotAllowedException);
    Object::Make("late", &child);
    EXPECT_EQ(child.Children().size(), 0u) << "below something that is gone everything goes";
    Run();
    EXPECT_TRUE(kept);
}

TEST_F(ObjectTest, CanChangeWhileItsChildrenAreWalked)
{
    Object& parent = Object::Make("parent");
    for (int i = 0; i < 9; ++i) Object::Make(std::to_string(i), &parent);
    std::string seen;
    for (Object* const child : parent.Children()) {
        seen += child->name;
        child->Destroy();
        Object::Make("new", &parent);
        // At 4 the list holds 5, 6, 7, 8 and five new ones, so 7 moves to the front. The walk
        // still sees the nine children it began with, in their old order.
        if (child->name == "4") parent.Children().at(2)->SetParent(&parent, Keep::Local, 0);
    }
    EXPECT_EQ(seen, "012345678");
    EXPECT_EQ(parent.Children().size(), 9u);
}

TEST_F(ObjectTest, KeepsItsPlaceInTheWorld)
{
    Object& far = Object::Make("far");
    far.SetPosition({10, 5});
    far.SetAngle(90);
    // Mirrored, but equally large both ways, so a turned child can keep its world place without
    // shear.
    far.SetScale({-2, 2});
    Object& thing = Object::Make("thing");
    thing.SetPosition({1, 2});
    thing.SetAngle(30);
    const Vec2 corner = thing.ToWorld({1, 1});
    thing.SetParent(&far, Keep::World);
    EXPECT_NEAR(thing.ToWorld({1, 1}).x, corner.x, 1e-5);
    EXPECT_NEAR(thing.ToWorld({1, 1}).y, corner.y, 1e-5);
    EXPECT_NEAR(thing.ToLocal(corner).x, 1, 1e-5);
    far.SetPosition({11, 5});
    EXPECT_NEAR(thing.WorldPosition().x, 2, 1e-5);
    // A scale of 0 has no inverse; ToLocal then gives the origin instead of dividing by zero.
    far.SetScale(0);
    EXPECT_EQ(thing.ToLocal({3, 3}), Vec2());
    EXPECT_THROW(far.SetParent(&thing), std::invalid_argument);
}

TEST_F(ObjectTest, IsCopiedWithWhatItsClassesList)
{
    Object& cage = Object::Make("cage");
    Object& perch = Object::Make("perch", &cage);
    Object& outside = Object::Make("outside");
    auto& old = cage.Add<Parrot>();
    auto& young = perch.Add<Lark>();
    young.friendly = outside;
    old.friendly = perch;
    old.flock = {old, young};
    old.age = 40;
    old.secret = 7;
    old.SetEnabled(false);
    // References into the copied tree lead to the copies, even one to the component itself; the
    // one to outside stays as it is. Whether a component is enabled is copied too.
    Object& copy = cage.Copy();
    const auto* const twin = copy.Get<Parrot>();
    EXPECT_EQ(twin->age, 40);
    EXPECT_EQ(twin->secret, 0);
    EXPECT_FALSE(twin->IsEnabled());
    EXPECT_EQ(twin->friendly.Get(), copy.Find("perch"));
    EXPECT_EQ(twin->flock.at(0).Get(), twin);
    EXPECT_EQ(twin->flock.at(1).Get(), copy.Find("perch")->Get<Lark>());
    EXPECT_EQ(twin->flock.at(1)->friendly.Get(), &outside);
}

TEST_F(ObjectTest, PlaysFramesInTheirOrder)
{
    said.clear();
    struct Listener : Owner {
        void OnMessages() { said.push_back("messages"); }
        void OnLayout() { said.push_back("layout"); }
        void OnDraw() { said.push_back("draw"); }
    } listener;
    Stage::OnMessages.Add(listener, &Listener::OnMessages);
    Stage::OnLayout.Add(listener, &Listener::OnLayout);
    Stage::OnDraw.Add(listener, &Listener::OnDraw);
    Object::Make("parrot").Add<Parrot>();
    auto& lark = Object::Make("lark").Add<Lark>();
    lark.then = [](const std::string& what) {
        if (what == "update") Object::Make("egg").Add<Parrot>();
    };
    // Has no captures, since the closure is gone after this statement while the coroutine goes on.
    [](Object&) -> Task<> {
        co_await NextFrame();
        said.push_back("next");
        co_await EndOfFrame();
        said.push_back("end");
        co_await EndOfFrame();
        said.push_back("second end");
    }(Stage::Root());
    Loop::Current().Post([] { said.push_back("posted"); });
    said.clear();
    Run();
    lark.then = nullptr;
    // The egg is made during an update: it is created and enabled at once, started after the
    // coroutine's next and updated only in the following frame. Layout runs again after the end of
    // the frame, and an EndOfFrame awaited there waits for the next one.
    EXPECT_THAT(said, ElementsAre("messages", "posted", "lark started", "parrot started", "lark update", "egg created",
                                  "egg enabled", "parrot update", "next", "egg started", "layout", "end", "layout", "draw"));
    said.clear();
    Run();
    EXPECT_THAT(said,
                ElementsAre("messages", "lark update", "parrot update", "egg update", "layout", "second end", "layout", "draw"));
}

} // namespace
