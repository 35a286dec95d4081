namespace RuneClash.Battle;

/// <summary>
/// Lends out objects that a battle shows and removes many times. Borrowers have to return them and must not destroy them. Objects are found
/// by the path of their template, or by a key that the borrower has chosen. Main thread only.
/// </summary>
public static class GameObjectPool
{
    private const string ForcedKey = "Force_Push/{0}";

    private static readonly Dictionary<string, List<PoolObject>> Known = new(128);

    /// <summary>The objects that are lent out now, by their object id.</summary>
    private static readonly Dictionary<int, PoolObject> Lent = new(128);

    /// <summary>Ids of objects that were returned and not lent out again. Returning them a second time does nothing.</summary>
    private static readonly HashSet<int> Home = [];

    private static readonly List<AutoReturn> Countdowns = new(128);
    private static readonly List<PoolObject> Leaving = [];
    private static readonly Transform?[] Roots = new Transform?[7];
    private static readonly string[] RootNames =
    [
        "UnitPool",
        "ProjectilePool",
        "HUDPool",
        "FxPool",
        "skillGuidePool",
        "SpeechBubblePool",
        "uiPool",
    ];

    /// <summary>
    /// True from <see cref="Clear"/> until <see cref="Init"/> is called or an object is borrowed. In this time <see cref="Return"/> ignores
    /// objects that the pool doesn't know. At other times it destroys them.
    /// </summary>
    private static bool isClear;

    private enum Root
    {
        Unit,
        Projectile,
        Hud,
        Fx,
        SkillGuide,
        SpeechBubble,
        Ui,
    }

    public static Transform? ProjectileRoot => Roots[(int)Root.Projectile].OrNone();

    public static Transform? SkillGuideRoot => Roots[(int)Root.SkillGuide].OrNone();

    public static void Init()
    {
        isClear = false;
        // remove objects that were destroyed outside this class
        foreach (List<PoolObject> entries in Known.Values)
            entries.RemoveAll(static entry => !entry.gameObject.IsAlive());
        for (int i = 0; i < Roots.Length; i++)
            Roots[i] = Roots[i].OrNone() ?? CreatePoolRootTM(RootNames[i]);
    }

    public static Transform CreatePoolRootTM(string rootName) =>
        SceneGame.Instance?.CreateGameObject(rootName) ?? Engine.New(rootName).Transform;

    public static SceneObject? Borrow(PoolType type, string objPath, bool isActiveWhenPop)
    {
        PoolObject? lent = BorrowPoolObject(type, objPath, isActiveWhenPop);
        if (lent == null)
            Log.Error($"[E] GameObjectPool Borrow is Null : Type={type}, path={objPath}");
        return lent?.gameObject;
    }

    public static PoolObject? BorrowPoolObject(PoolType type, string objPath, bool isActiveWhenPop)
    {
        isClear = false;
        if (!string.IsNullOrEmpty(objPath))
            return Pop(objPath, isActiveWhenPop) ?? Push(type, objPath, isActiveWhenPop);
        Log.Error($"[E] objPath is null, _poolType={type}");
        return null;
    }

    /// <param name="objUniqueKey">A key that belongs to this template only.</param>
    public static SceneObject? Borrow(PoolType type, string objUniqueKey, SceneObject? template, bool isActiveWhenPop)
    {
        isClear = false;
        PoolObject? lent = Pop(objUniqueKey, isActiveWhenPop) ?? Push(type, objUniqueKey, template, isActiveWhenPop);
        if (lent == null)
            Log.Error($"[E] GameObjectPool Borrow is Null : Type={type}, path={objUniqueKey}");
        return lent?.gameObject;
    }

    /// <summary>Creates another object from the template, then lends out the first free object of this key.</summary>
    public static PoolObject? Push(PoolType type, string key, SceneObject? template, bool isActiveWhenPop)
    {
        if (!template.IsAlive())
        {
            Log.Error($"GameObjectPool Push Instance Null : Type({type}) {key}");
            return null;
        }
        // Create it inactive. Effects and sounds that start as soon as they are active would otherwise play at the pool's position.
        SceneObject created = MakeInactive(template, GetRoot(type));
        Register(type, key, created, template);
        return Pop(key, isActiveWhenPop);
    }

    public static PoolObject? Push(PoolType type, string objPath, bool isActiveWhenPop)
    {
        if (K.ResourceManager.Load<SceneObject>(objPath) is { } template)
            return Push(type, objPath, template, isActiveWhenPop);
        Log.Error($"GameObjectPool Push is Null : Type({type}) {objPath}");
        // use a stand-in for a missing unit, because an invisible unit would be worse
        return type == PoolType.Unit ? Push(type, objPath, UnitActor.StandIn, isActiveWhenPop) : null;
    }

    public static PoolObject? Push(PoolType type, SceneObject? template, bool isActiveWhenPop)
    {
        if (template.IsAlive())
            return Push(type, string.Format(ForcedKey, template.Name), template, isActiveWhenPop);
        Log.Error($"GameObjectPool Push is Null : Type({type}) ");
        return null;
    }

    /// <summary>Adds an existing object to the pool, and lends out the first free one of the same key.</summary>
    public static PoolObject? PushObject(PoolType type, string objPath, SceneObject instanceObj, bool isActiveWhenPop)
    {
        if (!Known.ContainsKey(objPath))
            instanceObj.Transform.SetParent(GetRoot(type), keepPlace: false);
        instanceObj.SetActive(false);
        Register(type, objPath, instanceObj, null);
        return Pop(objPath, isActiveWhenPop);
    }

    /// <summary>
    /// Lends out the first free object of a key and moves it to the top level of the scene. Returns null when none is free.
    /// </summary>
    public static PoolObject? Pop(string objPath, bool isActiveWhenPop)
    {
        if (!Known.TryGetValue(objPath, out List<PoolObject>? entries))
            return null;
        foreach (PoolObject entry in entries)
        {
            if (entry.isUsed)
                continue;
            entry.isUsed = true;
            SceneObject obj = entry.gameObject;
            if (!obj.IsAlive())
            {
                Log.Error($"PoolPop gameObject(TYPE : {entry.poolType}/ PATH : {entry.originPath}) is Null");
                continue;
            }
            Home.Remove(obj.ObjectId);
            Lent[obj.ObjectId] = entry;
            obj.Transform.SetParent(null, keepPlace: false);
            if (isActiveWhenPop)
                obj.SetActive(true);
            return entry;
        }
        return null;
    }

    public static bool Exist(string objPath) => Known.ContainsKey(objPath);

    public static void Return(SceneObject? instanceObj)
    {
        if (instanceObj == null)
            return;
        int id = instanceObj.ObjectId;
        if (!Lent.Remove(id, out PoolObject? entry))
        {
            if (!isClear && !Home.Contains(id))
                Engine.Destroy(instanceObj);
            return;
        }
        // Mark the object as returned before it is deactivated, because that can call this method again.
        Home.Add(id);
        Forget(instanceObj);
        if (instanceObj.IsAlive())
        {
            instanceObj.SetActive(false);
            if (instanceObj.IsAlive() && GetRoot(entry.poolType) is { } root)
                instanceObj.Transform.SetParent(root, keepPlace: false);
        }
        entry.isUsed = false;
    }

    public static Transform? GetRoot(PoolType type)
    {
        Root? root = type switch
        {
            PoolType.Unit => Root.Unit,
            PoolType.Projectile => Root.Projectile,
            PoolType.HUD => Root.Hud,
            PoolType.Fx => Root.Fx,
            PoolType.BubbleSpeech => Root.SpeechBubble,
            PoolType.UI => Root.Ui,
            _ => null,
        };
        if (root is { } known)
            return Roots[(int)known].OrNone();
        Log.Error($"GetRoot is null ({type})");
        return null;
    }

    /// <summary>Returns a borrowed object to the pool after this time, unless it is returned before.</summary>
    public static void RegistAutoReturn(float returnTimeSec, SceneObject obj)
    {
        foreach (AutoReturn slot in Countdowns)
        {
            if (!slot.IsEmpty)
                continue;
            slot.Regist(returnTimeSec, obj);
            return;
        }
        AutoReturn added = new();
        added.Regist(returnTimeSec, obj);
        Countdowns.Add(added);
    }

    /// <summary>Pauses or resumes all effects in the objects that are lent out.</summary>
    public static void HoldEffects(bool isHeld)
    {
        foreach (PoolObject entry in Lent.Values)
            if (entry.gameObject.IsAlive())
                foreach (FX effect in entry.gameObject.All<FX>())
                    effect.Hold(isHeld);
    }

    public static void OnUpdate_AutoReturn(float deltaTime)
    {
        for (int i = 0; i < Countdowns.Count; i++)
            Countdowns[i].OnUpdate(deltaTime);
    }

    public static void ClearAutoReturns()
    {
        for (int i = 0; i < Countdowns.Count; i++)
            Countdowns[i].Return();
        Countdowns.Clear();
    }

    /// <summary>Takes back all objects that are lent out.</summary>
    /// <param name="destroyObjects">Also destroys all pooled objects and removes all keys.</param>
    public static void Clear(bool destroyObjects)
    {
        ClearAutoReturns();
        isClear = true;
        Leaving.AddRange(Lent.Values);
        foreach (PoolObject entry in Leaving)
            Return(entry.gameObject);
        Leaving.Clear();
        Lent.Clear();
        if (!destroyObjects)
            return;
        foreach (List<PoolObject> entries in Known.Values)
        foreach (PoolObject entry in entries)
            Engine.DestroyNow(entry.gameObject);
        Known.Clear();
        Home.Clear();
    }

    public static void RootDestory()
    {
        for (int i = 0; i < Roots.Length; i++)
        {
            Engine.DestroyNow(Roots[i]);
            Roots[i] = null;
        }
    }

    /// <summary>Creates the object below an inactive parent, so that none of its components starts to run.</summary>
    private static SceneObject MakeInactive(SceneObject template, Transform? root)
    {
        // The root itself has to stay active, because projectiles are below it while they fly.
        SceneObject hidden = Engine.New("new", root);
        hidden.SetActive(false);
        SceneObject created = Engine.Copy(template, hidden.Transform);
        created.SetActive(false);
        created.Transform.SetParent(root, keepPlace: false);
        Engine.DestroyNow(hidden);
        return created;
    }

    private static void Register(PoolType type, string key, SceneObject created, SceneObject? template)
    {
        if (!Known.TryGetValue(key, out List<PoolObject>? entries))
        {
            entries = [];
            Known.Add(key, entries);
        }
        entries.Add(new PoolObject(type, key, created, template));
    }

    private static void Forget(SceneObject obj)
    {
        foreach (AutoReturn slot in Countdowns)
            slot.Cancel(obj);
    }

    private sealed class AutoReturn
    {
        private SceneObject? obj;
        private float returnTimeSec;

        public bool IsEmpty => !obj.IsAlive();

        public void Regist(float seconds, SceneObject waiting)
        {
            returnTimeSec = seconds;
            obj = waiting;
        }

        public void Cancel(SceneObject returned)
        {
            if (obj == returned)
                obj = null;
        }

        public void OnUpdate(float deltaTime)
        {
            if (IsEmpty)
                return;
            returnTimeSec -= deltaTime;
            if (returnTimeSec <= 0)
                Return();
        }

        public void Return()
        {
            if (obj.OrNone() is { } waiting)
                GameObjectPool.Return(waiting);
            obj = null;
        }
    }
}
