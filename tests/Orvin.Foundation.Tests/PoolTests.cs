/*
 * Checks object pools, keyed pools, the pool of scene objects, expiry by time, the global pool and
 * the collections that recycle their nodes. Items are numbered as they are made, and destroy
 * callbacks write to a shared list, so the tests can tell which object was reused and in what
 * order the rest went. With StoreActived set, a pool also tracks what it has handed out, which
 * HasGot and the release of all active objects rely on.
 */
using Orvin.Foundation.Pool;

namespace Orvin.Foundation.Tests;

public class PoolTests : EngineTest
{
    readonly List<string> _gone = [];
    int _made;

    [Fact]
    public void The_latest_is_handed_out_and_the_earliest_destroyed()
    {
        // Four items are made up front, numbered 1 to 4, and the latest is handed out first.
        var pool = new ObjectPool<Item>(Make, item => _gone.Add(item.Name), 4) { StoreActived = true };
        pool.OnDisposePoolEvent += () => _gone.Add("pool");
        var item = pool.Get()!;
        Assert.True(item is { Name: "4", Enabled: true } && pool.HasGot(item));

        pool.ReleasePool(2);
        Assert.False(item.Enabled || pool.HasGot(item));
        Assert.Same(item, pool.Get());
        // Item 4 is out again at this point, yet it is destroyed with the rest because the pool
        // tracks it. The pool's own event comes last, and only once.
        pool.Dispose();
        pool.Dispose();
        Assert.Equal(["1", "2", "3", "4", "pool"], _gone);
        Assert.Null(pool.Get());
    }

    [Fact]
    public void Hooks_that_reject_everything_do_not_hang()
    {
        var pool = new ObjectPool<Item>(Make) { StoreActived = true };
        var item = pool.Get()!;
        // A hook that returns null rejects the object. Get must then give up with null rather than
        // make and reject new items forever.
        pool.OnGetEvent += _ => null;
        pool.OnReleaseEvent += _ => false;

        Assert.Null(pool.Get());
        pool.Release(item);
        Assert.True(pool.HasGot(item) && item.Enabled);
        // The hook still refuses, so the item is no longer tracked but isn't cached either.
        pool.ReleaseAllActived();
        Assert.Equal((false, 0), (pool.HasGot(item), pool.CachedCount));
    }

    [Fact]
    public void Settings_of_a_keyed_pool_reach_old_and_new_pools()
    {
        using var pools = new ObjectPoolDict<string, Item>(_ => Make(), (key, item) => _gone.Add(key + item.Name));
        // Item 1 was handed out untracked, so the dictionary can't tell which pool it belongs to
        // and refuses it.
        Assert.False(pools.Release(pools.Get("a")!));
        pools.StoreActived = true;
        // Reaches the existing pool "a" and the later pool "b". Their next items are 2 and 3,
        // which the hook replaces with "2!" and "3!"; the replacements are what gets cached and
        // destroyed.
        pools.OnGetEvent += item => new Item { Name = item.Name + "!" };

        Assert.True(pools.Release(pools.Get("a")!) && pools.Release(pools.Get("b")!));
        pools.DisposePool("b");
        pools.DisposePool("a");
        Assert.Equal(["b3!", "a2!"], _gone);

        pools.AutoCreateNewPool = false;
        Assert.Null(pools.Get("a") ?? pools.Get(null));
    }

    [Fact]
    public void Scene_objects_destroyed_elsewhere_never_come_back()
    {
        var (parent, template) = (new SceneObject("pool").Node, new SceneObject("cell"));
        using var pools = new SceneObjectPoolIntDict(
            key => key == 1 ? template : null, (key, _) => _gone.Add($"{key}"), parent, 2);
        pools.StoreActived = true;
        pools.OnGetEvent += obj => obj;
        pools.OnReleaseEvent += _ => true;
        Assert.Null(pools.Get(2));

        var pool = pools.GetOrCreatePool(1)!;
        // Destroys a cached object behind the pool's back; both gets below must still return
        // living ones.
        EngineObject.DestroyNow(parent.Child(1).Object);
        var (kept, lost) = (pools.Get(1)!, pools.Get(1)!);
        Assert.True(kept.Active && kept.Alive && lost.Alive);
        kept.Node.SetParent(null, keepWorld: false);
        kept.Node.LocalPosition = Vector3.One;
        // Tells the two ways of reparenting apart: keeping the world position would turn the local
        // (1, 1, 1) into (0, 1, 1).
        parent.Position = Vector3.UnitX;
        EngineObject.DestroyNow(lost);
        pools.ReleaseAllActived();
        Assert.Equal((1, false, parent, Vector3.One),
            (pool.CachedCount, kept.Active, kept.Node.Parent, kept.Node.LocalPosition));

        pools.DisposePool(1);
        Frames();
        // Only the object that was still alive is reported; the two destroyed elsewhere are not.
        Assert.Equal(["1"], _gone);
        Assert.Equal(0, parent.Count);
    }

    [Fact]
    public void Expiry_counts_real_time_from_the_release()
    {
        using var expiry = new AutoDestroyStrategyByTime(1);
        // Stops scaled time, so only real time can bring the expiry about. The limit is inclusive:
        // 0.75 + 0.25 reaches exactly 1.
        Clock.Scale = 0;
        expiry.OnRelease(this);
        Loop.Step(0.75f);
        Assert.False(expiry.CheckDestroy(this));
        Loop.Step(0.25f);
        Assert.True(expiry.CheckDestroy(this));
        expiry.OnGet(this);
        Assert.False(expiry.CheckDestroy(this));
    }

    [Fact]
    public void The_global_pool_loses_no_count_and_shares_no_object_between_threads()
    {
        GlobalPool.ClearAll();
        Parallel.For(0, 40_000, _ =>
        {
            var item = GlobalPool.Get<Item>();
            // Two threads holding the same item at once would make this 2.
            Assert.Equal(1, Interlocked.Increment(ref item.Users));
            Interlocked.Decrement(ref item.Users);
            GlobalPool.Release(item);
        });
        GlobalPool.Add<Item>(3);
        GlobalPool.Remove<Item>(2);

        var info = Assert.Single(GlobalPool.GetAllObjectPoolInfos());
        // How many items the threads make depends on scheduling, so the added count is taken from
        // the result and the unused count must be that less the 2 removed.
        Assert.Equal(new GlobalPoolInfo(typeof(Item),
            info.AddObjectCount - 2, 0, 40_000, 40_000, info.AddObjectCount, 2), info);
        Refused("Object is invalid.", () => GlobalPool.Release(null!));
    }

    [Fact]
    public void The_multi_dictionary_keeps_the_order_of_each_key_and_reuses_its_nodes()
    {
        var map = new GameMultiDictionary<char, int> { { 'k', 1 }, { 'j', 5 }, { 'k', 2 }, { 'k', 1 }, { 'k', 3 } };
        // Zero is the default int, which the node that ends a key's range would match if it were
        // searched too.
        Assert.False(map.Remove('k', 0), "the terminal is no value");
        // Removes the first 1 and then the tail of 1, 2, 1, 3, which leaves 2, 1.
        Assert.True(map.Remove('k', 1) && map.Remove('k', 3));
        Assert.Equal([2, 1], map['k']);
        Assert.True(map.RemoveAll('k'));
        Assert.Equal([5], Assert.Single(map).Value);
        Refused("Range is invalid.", () => map['k'].GetEnumerator());

        Assert.Equal(0, AllocatedOver(10, () =>
        {
            map.Add('x', 1);
            map.Remove('x', 1);
        }));
    }

    [Fact]
    public void A_cleared_list_hands_out_its_old_head_first()
    {
        var list = new GameLinkedList<string?> { "a", "b" };
        var head = list.First!;
        list.Clear();
        Refused("First is invalid.", list.RemoveFirst);
        // Clear keeps both nodes for reuse but empties their values, so cached nodes hold no
        // objects alive.
        Assert.Equal((2, null), (list.CachedNodeCount, head.Value));
        Assert.Same(head, list.AddLast("c"));
    }

    Item Make() => new() { Name = $"{++_made}" };

    sealed class Item : IBeAble
    {
        public string Name = "";
        public bool Enabled;
        public int Users;

        public void Enable() => Enabled = true;

        public void Disable() => Enabled = false;
    }
}
