/*
 * Checks the rules by which the object pool lends, takes back and destroys scene objects. The pool
 * is static, so the constructor rebuilds it before each test. Most tests borrow copies of one
 * template under the key "key", return or destroy them, and then see whether the next Borrow gives
 * the same object.
 */
using Gantry;
using RuneClash.Battle;
using Xunit;

namespace RuneClash.Tests.View;

public sealed class PoolTests : ScreenTest
{
    private readonly Blueprint template = new("thing");

    public PoolTests()
    {
        // Objects of an earlier test must not be lent here, so the old ones and their root go
        // before Init builds a new pool.
        GameObjectPool.Clear(true);
        GameObjectPool.RootDestory();
        GameObjectPool.Init();
    }

    [Fact]
    public void Only_returned_objects_are_used_again()
    {
        SceneObject first = Borrow();
        SceneObject second = Borrow();
        Assert.NotSame(first, second);
        Assert.True(first.Active && first.Transform.Parent == null);
        GameObjectPool.Return(first);
        // A second return of the same object must change nothing.
        GameObjectPool.Return(first);
        Assert.True(first.IsAlive() && !first.Active && first.Transform.Parent == GameObjectPool.GetRoot(PoolType.Fx));
        Assert.Same(first, Borrow());
    }

    /// <summary>
    /// <see cref="GameObjectPool.RegistAutoReturn"/> returns an object after some seconds. If the object is returned earlier and used
    /// again, this countdown must not end its new use.
    /// </summary>
    [Fact]
    public void A_countdown_ends_when_its_object_is_returned()
    {
        SceneObject lent = Borrow();
        GameObjectPool.RegistAutoReturn(2, lent);
        // Three updates make 1.5 seconds, less than the limit of 2. The fourth reaches it exactly.
        for (int i = 0; i < 3; i++)
            GameObjectPool.OnUpdate_AutoReturn(0.5f);
        Assert.True(lent.Active);
        GameObjectPool.OnUpdate_AutoReturn(0.5f);
        Assert.False(lent.Active);

        lent = Borrow();
        GameObjectPool.RegistAutoReturn(1, lent);
        GameObjectPool.Return(lent);
        Assert.Same(lent, Borrow());
        // Five seconds are far beyond the limit of 1, so a countdown that survived the return
        // would end the new use.
        GameObjectPool.OnUpdate_AutoReturn(5);
        Assert.True(lent.Active);
    }

    [Fact]
    public void A_flying_projectile_is_not_interrupted_when_another_one_is_created()
    {
        template.Root.Add<LineStrip>();
        template.Root.Add<ShotStreak>();
        SceneObject flying = Fly();
        Steps(2);
        int length = flying.Get<LineStrip>()!.Count;
        Fly();
        Steps(1);
        // A strip grows by one point in a step. If creating the second shot cleared the first
        // one's strip, the count would be smaller.
        Assert.Equal(length + 1, flying.Get<LineStrip>()!.Count);

        SceneObject Fly()
        {
            SceneObject shot = GameObjectPool.Borrow(PoolType.Projectile, "shot", template.Root, true)!;
            shot.Transform.SetParent(GameObjectPool.ProjectileRoot, keepPlace: false);
            return shot;
        }
    }

    [Fact]
    public void Unknown_and_missing_objects_do_no_harm()
    {
        SceneObject stranger = Engine.New("stranger");
        GameObjectPool.Return(stranger);
        Steps(1);
        Assert.False(stranger.IsAlive());

        Assert.Null(GameObjectPool.Borrow(PoolType.Fx, "fx/no such effect", true));
        Assert.Null(GameObjectPool.Borrow(PoolType.Fx, "", true));
        Assert.Contains(Complaints, line => line == "[E] objPath is null, _poolType=Fx");

        SceneObject lost = Borrow();
        GameObjectPool.Return(lost);
        // The object dies while it waits in the pool, so the next Borrow must pass over it.
        Engine.DestroyNow(lost);
        Assert.True(Borrow().IsAlive());
    }

    [Fact]
    public void Clearing_returns_all_objects_and_destroys_them_only_on_request()
    {
        SceneObject lent = Borrow();
        GameObjectPool.Clear(false);
        Assert.False(lent.Active);
        // Getting the same living object shows that Clear(false) took it back without destroying
        // it.
        Assert.Same(lent, Borrow());
        GameObjectPool.Clear(true);
        Assert.False(lent.IsAlive() || GameObjectPool.Exist("key"));
    }

    private SceneObject Borrow() => GameObjectPool.Borrow(PoolType.Fx, "key", template.Root, true)!;
}
