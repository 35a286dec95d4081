namespace RuneClash.Battle;

/// <summary>
/// Places an effect at a unit or where a card was dropped. Can move it from there to the mana gauge, a card or the score, and run an action
/// after <see cref="endActionTime"/>, usually when the effect arrives.
/// </summary>
public sealed class EffectComponent : Component
{
    /// <summary>Where the effect goes. `Follow` keeps it at its starting node, even when that moves.</summary>
    public enum EndPostionObject
    {
        None = 0,
        Cost = 1,
        ExtraCard = 2,
        Follow = 3,
        ScoreBoard = 4,
        HeraldCard = 5,
    }

    public enum EndActionType
    {
        None = 0,
        CostEffect = 1,
        ScoreChange = 2,
        HRCardGain = 3,
    }

    /// <summary>Node of the owner's view at which the effect starts. Empty = the view itself.</summary>
    public string attachNode = "";

    public KeyCurve? curve;
    public SceneGame.PostionType posType;
    public EndPostionObject endPosObject;
    public EndActionType endActionType;
    public Vec3 endOffset;
    public List<ModeFaction?> modefaction = [];
    public float lifeTime = 1;
    public float endActionTime = 1;

    private Unit? ownerUnit;

    /// <summary>Stays at the starting point when the effect gets another parent. `Follow` uses its position.</summary>
    private SceneObject? copyObj;

    private Action? endAction;
    private Vec3 startPosition;
    private Vec3 endPosition;
    private float tick;
    private float actionTime;
    private float endActionDelayTime;
    private bool isEnd = true;

    /// <returns>False when the effect isn't meant for the unit's side. It has been returned to the pool then.</returns>
    public bool OnInit(Unit? ownerUnit)
    {
        this.ownerUnit = ownerUnit;
        tick = 0;
        Engine.DestroyNow(copyObj);
        if (ownerUnit.GetActor() is { } view)
        {
            Transform.SetParent(attachNode == "" ? view.Transform : view.GetNode(attachNode), keepPlace: false);
            Transform.LocalPosition = Vec3.Zero;
        }
        copyObj = Engine.New(Obj.Name + "(Copy)", Transform.Parent);
        copyObj.Transform.LocalPosition = Transform.LocalPosition;
        copyObj.Transform.LocalScale = Transform.LocalScale;

        Transform.SetParent(SceneGame.Instance?.gameObjectRoot.OrNone(), keepPlace: false);
        Transform.Position = GetPosition(posType, copyObj.Transform, endOffset);
        Transform.LocalRotation = Quat.Identity;

        GameMain match = MainSystem.GameMain;
        if (ownerUnit != null && !IsForThis(match, ownerUnit))
        {
            Return();
            return false;
        }
        enumTeam side = ownerUnit?.Team ?? match.UserManager_.BottomTeam;
        if (endPosObject is EndPostionObject.ScoreBoard or EndPostionObject.HeraldCard)
            side = UtilExtension.EnemyTeam(side);
        startPosition = Transform.Position;
        endPosition = GoalOf(side) ?? startPosition;
        SetEndAction(side);
        // The action can be due after the flight. It then runs at the end of the flight. `HRCardGain` gets the remaining time as its delay.
        actionTime = MathF.Min(endActionTime, lifeTime);
        endActionDelayTime = endActionTime - actionTime;
        isEnd = false;
        return true;
    }

    public void Stop()
    {
        if (isEnd)
            return;
        isEnd = true;
        tick = lifeTime;
        Return();
        Engine.DestroyNow(copyObj);
        copyObj = null;
    }

    public void Return()
    {
        ownerUnit = null;
        Obj.Get<FX>()?.Recycle();
    }

    public static Vec3 GetPosition(SceneGame.PostionType type, Transform place, Vec3 offset) =>
        SceneGame.Instance?.GetPosition(type, place, offset) ?? place.Position;

    public void SetEndAction(enumTeam applyTeam)
    {
        if (SceneGame.Instance is not { } scene)
            return;
        switch (endActionType)
        {
            case EndActionType.CostEffect:
                endAction = () => scene.GetGameCardMgr(applyTeam)?.OnCostGainEffect();
                break;
            case EndActionType.ScoreChange:
                endAction = () =>
                    (scene.inGameUI?.GetInGameUserInfo(applyTeam) as InGameUserInfo_TowerDestory)?.ScoreEffectFlyEnd(ownerUnit);
                break;
            case EndActionType.HRCardGain:
                endAction = () => scene.GetGameCardMgr(applyTeam)?.OnHRCardGainEffect(endActionDelayTime);
                break;
        }
    }

    protected override void HookFrame()
    {
        if (isEnd)
            return;
        tick += Clock.Delta;
        if (tick >= actionTime && endAction is { } due)
        {
            endAction = null;
            due();
        }
        if (tick >= lifeTime)
        {
            Stop();
            return;
        }
        switch (endPosObject)
        {
            case EndPostionObject.None:
                break;
            case EndPostionObject.Follow:
                if (copyObj.IsAlive())
                    Transform.Position = GetPosition(posType, copyObj.Transform, endOffset);
                break;
            default:
                float share = lifeTime > 0 ? tick / lifeTime : 1;
                Transform.Position = Vec3.Lerp(startPosition, endPosition, curve?.At(share * curve.Length) ?? share);
                break;
        }
    }

    /// <summary>Destination of the effect. null when it has none or the scene doesn't contain it.</summary>
    private Vec3? GoalOf(enumTeam side)
    {
        if (SceneGame.Instance is not { } scene)
            return null;
        GameCardManager? hand = scene.GetGameCardMgr(side);
        if (endPosObject == EndPostionObject.HeraldCard)
            return hand?.heraldRoot is [{ } first, ..] ? first.Transform.Position : null;
        Transform? goal = endPosObject switch
        {
            EndPostionObject.Cost => hand?.costEffectPos,
            EndPostionObject.ExtraCard => hand?.extraCardUI?.Transform,
            EndPostionObject.ScoreBoard => scene.inGameUI?.GetInGameUserInfo(side)?.scoreBoardTarget,
            _ => null,
        };
        if (!goal.IsAlive())
            return null;
        return posType == SceneGame.PostionType.Dimension3 ? scene.GetPosition(posType, goal, Vec3.Zero) : goal.Position;
    }

    private bool IsForThis(GameMain match, Unit owner)
    {
        bool isMine = owner.Team == match.UserManager_.MyTeam;
        bool isFor = true;
        foreach (ModeFaction? filter in modefaction)
        {
            if (filter == null || !match.IsPlayMode(filter.mode))
                continue;
            switch (filter.facton)
            {
                case enumApplyFaction.ALLY or enumApplyFaction.ENEMY when isMine:
                case enumApplyFaction.ALLY_NOT_SELF when !isMine:
                    return isFor;
                case enumApplyFaction.ALLY or enumApplyFaction.ENEMY or enumApplyFaction.ALLY_NOT_SELF:
                    isFor = false;
                    break;
                default:
                    return true;
            }
        }
        return isFor;
    }

    /// <summary>
    /// Restricts the effect in one mode. Despite their names, `ALLY` and `ENEMY` both show it only for the player's own units, and
    /// `ALLY_NOT_SELF` only for all other units.
    /// </summary>
    [Authored]
    public sealed class ModeFaction
    {
        public enumPlayMode mode;
        public enumApplyFaction facton;
    }
}
