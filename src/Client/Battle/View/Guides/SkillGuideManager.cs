namespace RuneClash.Battle;

/// <summary>
/// Manages the guides. A guide is a shape on the ground that shows how far a skill reaches or where an ability takes effect. The key of a
/// guide is the id of its skill. While a card is dragged, one of the numbers below is added to it. Hidden guides are used again for the
/// same key. The battle scene and the stage of card previews have one manager each.
/// </summary>
public sealed class SkillGuideManager : Component
{
    /// <summary>
    /// A skill's id plus this number is the key of the guide that is shown for a dragged card, including the card of the Herald's skill.
    /// </summary>
    public const int DragGuideKey = 100000000;

    /// <summary>
    /// The id of a Herald's skill plus this number is the key of a second guide. It is shown around the Herald while the card of his skill
    /// is dragged. No skill in the tables has one.
    /// </summary>
    public const int UnitPivotDragGuideKey = 200000000;

    private static SkillGuideManager? instance;

    private readonly Dictionary<int, SceneObject> guidePrefab = [];
    private readonly Dictionary<int, List<Guide>> guideTable = [];

    /// <summary>All guides of <see cref="guideTable"/> in one list, for the loop in each frame.</summary>
    private readonly List<Guide> all = [];

    private Transform? cachedTM;

    public static SkillGuideManager? Instance => instance.OrNone();

    public void Initialize() => cachedTM = GameObjectPool.SkillGuideRoot;

    public void Clear()
    {
        foreach (Guide guide in all)
            guide.Destory();
        all.Clear();
        guideTable.Clear();
        guidePrefab.Clear();
    }

    public SceneObject? GetPrefab(int key) => guidePrefab.GetValueOrDefault(key);

    /// <summary>Registers the template of the guide that is shown when the unit uses the skill.</summary>
    public void RegistPrefab(int skillId, UnitActor owner)
    {
        if (DB.Instance.FindSkillProperty(skillId) is { GUIDE_USEGUIDE_ABILITY_ID: > 0 } skill)
            RegistPrefab(skillId, skill.GUIDE_USEGUIDE_INDEX, owner);
    }

    /// <param name="index">
    /// The <see cref="SkillGuide.GuidePrefab.index"/> of the template in the owner's <see cref="SkillGuide.prefabArray"/>.
    /// </param>
    public void RegistPrefab(int key, int index, UnitActor owner)
    {
        if (key < 1 || guidePrefab.ContainsKey(key) || owner.SkillGuide_?.GetGuidePrefabWithGuideIndex(index) is not { } template)
            return;
        guidePrefab.Add(key, template);
        Pop_NotUsingGuide(key)?.SetVisible(false, false);
    }

    /// <summary>
    /// Returns a hidden guide for the key. Creates one when all are visible. Returns null when no template is registered for the key.
    /// </summary>
    public Guide? Pop_NotUsingGuide(int key)
    {
        if (key <= 0)
            return null;
        if (!guideTable.TryGetValue(key, out List<Guide>? guides))
        {
            guides = [];
            guideTable.Add(key, guides);
        }
        foreach (Guide guide in guides)
            if (!guide.IsVisible)
                return guide;
        if (GetPrefab(key) is not { } template)
            return null;
        Guide created = CreateGuide(template);
        guides.Add(created);
        all.Add(created);
        return created;
    }

    // While a battle is loading, units register their guides before `Initialize` is called.
    public Guide CreateGuide(SceneObject template) => new(template, cachedTM.OrNone() ?? GameObjectPool.SkillGuideRoot);

    public Guide? ShowAbilityRange(
        Unit? owner,
        int key,
        enumApplyShape shape,
        float radius,
        float pivotZ,
        float hideDelay,
        enumTargetFaction faction
    ) => owner == null ? null : ShowAbilityRange(owner.ActorTransform, owner.EntityId, key, shape, radius, pivotZ, hideDelay, faction);

    public Guide? ShowAbilityRange(
        UnitTransform? pivot,
        int ownerEntityId,
        int key,
        enumApplyShape shape,
        float radius,
        float pivotZ,
        float hideDelay,
        enumTargetFaction faction
    )
    {
        Guide? guide = pivot == null ? null : Take(ownerEntityId, key, shape, radius, hideDelay);
        guide?.SetVisibleUnitTransform(pivot, true, pivotZ, faction, false);
        return guide;
    }

    public Guide? ShowAbilityRangeWithGantryTransform(
        Transform? pivot,
        int ownerEntityId,
        int key,
        enumApplyShape shape,
        float radius,
        float pivotZ,
        float hideDelay,
        enumTargetFaction faction
    )
    {
        Guide? guide = pivot.IsAlive() ? Take(ownerEntityId, key, shape, radius, hideDelay) : null;
        guide?.SetVisibleTransform(pivot, true, pivotZ, faction);
        return guide;
    }

    public Guide? GetActiveGuide(int ownerEntityId, int key)
    {
        foreach (Guide guide in guideTable.GetValueOrDefault(key) ?? [])
            if (guide.IsVisible && guide.ownerEntityId == ownerEntityId)
                return guide;
        return null;
    }

    public List<Guide> GetActiveGuideList(int ownerEntityId) =>
        all.FindAll(guide => guide.IsVisible && guide.ownerEntityId == ownerEntityId);

    public void HideAbilityRange(int ownerEntityId, int key, float hideDelay)
    {
        if (GetActiveGuide(ownerEntityId, key) is not { } guide)
            return;
        guide.hideDelayTime = hideDelay;
        if (hideDelay <= 0)
            guide.SetVisibleUnitTransform(null, false, 0, enumTargetFaction.ALL, false);
    }

    /// <summary>Like <see cref="HideAbilityRange"/>, but without a delay.</summary>
    public void HideAbilityRange_withoutLifeTime(int ownerEntityId, int key) =>
        GetActiveGuide(ownerEntityId, key)?.SetVisibleUnitTransform(null, false, 0, enumTargetFaction.ALL, false);

    protected override void HookCreated() => instance = this;

    protected override void HookFrame()
    {
        foreach (Guide guide in all)
            if (guide.IsVisible)
                guide.Advance(Clock.Delta);
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private Guide? Take(int ownerEntityId, int key, enumApplyShape shape, float radius, float hideDelay)
    {
        if ((GetActiveGuide(ownerEntityId, key) ?? Pop_NotUsingGuide(key)) is not { } guide)
            return null;
        guide.SetScaleSpeed(shape == enumApplyShape.Circle ? radius : 1, 1);
        guide.ownerEntityId = ownerEntityId;
        guide.hideDelayTime = hideDelay;
        return guide;
    }

    /// <summary>A shape on the ground. When it is hidden, it can be used again.</summary>
    public sealed class Guide
    {
        private static readonly int TintColor = Material.PropertyId("_TintColor");

        private readonly SceneObject guideObject;
        private readonly Transform root;
        private readonly FX? fx;
        private UnitTransform? followTransform;
        private Transform? followTransformGantry;
        private float pivotOffsetZ;

        /// <summary>Number of calls that have shown the guide, minus those that have hidden it. A forced call resets it to 0.</summary>
        private int activeCount;

        internal Guide(SceneObject template, Transform? parent)
        {
            root = Engine.New("guide", parent).Transform;
            guideObject = Engine.Copy(template, root);
            fx = guideObject.Get<FX>();
            if (fx != null)
                fx.lifeTime = 0;
        }

        /// <summary>Seconds until the guide is hidden. 0 = no limit.</summary>
        public float hideDelayTime { get; set; }

        /// <summary>Id of the unit that showed the guide last.</summary>
        public int ownerEntityId { get; set; }

        public bool IsVisible => guideObject.IsAlive() && guideObject.OwnActive;

        public bool HasFollowTransform => followTransform != null || followTransformGantry.IsAlive();

        public Transform Root => root;

        /// <summary>
        /// True while past frames of the battle run at once, for example after a reconnect. Guides stay as they are then, because nobody
        /// sees these frames.
        /// </summary>
        private static bool IsSkipping => MainSystem.GameMain.Simulator_?.DoingSkipAhead == true;

        public void SetVisibleUnitTransform(UnitTransform? pivot, bool isVisible, float pivotZ, enumTargetFaction faction, bool isForced)
        {
            if (IsSkipping)
                return;
            if (isVisible)
            {
                SetFollowTransform(pivot, pivotZ);
                SetFaction(faction);
            }
            SetVisible(isVisible, isForced);
        }

        public void SetVisibleTransform(Transform? pivot, bool isVisible, float pivotZ, enumTargetFaction faction)
        {
            if (IsSkipping)
                return;
            if (isVisible)
            {
                SetFollowGantryTransform(pivot, pivotZ);
                SetFaction(faction);
            }
            SetVisible(isVisible, false);
        }

        public void SetFollowTransform(UnitTransform? pivot, float pivotZ)
        {
            followTransform = pivot;
            followTransformGantry = null;
            pivotOffsetZ = pivotZ;
            UpdateTransform();
        }

        public void SetFollowGantryTransform(Transform? pivot, float pivotZ)
        {
            followTransform = null;
            followTransformGantry = pivot;
            pivotOffsetZ = pivotZ;
            UpdateTransform();
        }

        /// <summary>
        /// Shows or hides the guide. Calls are counted: after two calls that show it, it disappears only at the second call that hides it.
        /// The first guide of each key can disappear one call earlier, because `RegistPrefab` has already hidden it once.
        /// </summary>
        public void SetVisible(bool isVisible, bool isForced)
        {
            activeCount = isForced ? 0 : activeCount + (isVisible ? 1 : -1);
            if (isVisible ? activeCount >= 0 : activeCount <= 0)
                guideObject.SetActive(isVisible);
        }

        public void UpdateTransform()
        {
            Vec3 place;
            Vec3 ahead;
            if (followTransform != null)
            {
                place = followTransform.Position_.ToVector3_Gantry();
                ahead = followTransform.Forward.ToVector3_Gantry();
            }
            else if (followTransformGantry.OrNone() is { } followed)
            {
                place = followed.Position;
                ahead = followed.Forward;
            }
            else
            {
                return;
            }
            root.Position = place + ahead * pivotOffsetZ;
            root.LocalRotation = Turns.Look(ahead with { Y = 0 });
        }

        public void SetFaction(enumTargetFaction faction)
        {
            GameConfigData config = DB.Instance.ConfigData;
            float[]? rgba = faction switch
            {
                enumTargetFaction.ENEMY => config.SKILL_GUIDE_ENEMY_RGBA,
                enumTargetFaction.ALLY => config.SKILL_GUIDE_ALLY_RGBA,
                _ => null,
            };
            Color color = rgba is { Length: >= 4 } ? new Color(rgba[0] / 255, rgba[1] / 255, rgba[2] / 255, rgba[3] / 255) : Color.White;
            foreach (Drawable renderer in fx?.factionColorRenderer ?? [])
            foreach (Material material in renderer.Materials)
                material.SetColor(TintColor, color);
        }

        public void SetScaleSpeed(float scale, float speed) => fx?.SetToScale(scale, 1, scale);

        public void Destory()
        {
            fx.OrNone()?.Stop();
            Engine.DestroyNow(root);
        }

        internal void Advance(float deltaTime)
        {
            UpdateTransform();
            if (hideDelayTime <= 0)
                return;
            hideDelayTime = MathF.Max(0, hideDelayTime - deltaTime);
            if (hideDelayTime == 0)
                SetVisibleUnitTransform(null, false, 0, enumTargetFaction.ALL, true);
        }
    }
}
