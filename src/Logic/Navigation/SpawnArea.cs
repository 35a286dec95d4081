using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The areas in which each team can drop cards at present: the ground that the level allows, and the circles that abilities, scripts and
/// the Herald open. Abilities and scripts can also forbid dropping cards in a circle. Circles count for creatures, in card trainings and
/// tutorials also for Heralds and buildings, but never for spells.
/// </summary>
public partial class SpawnArea
{
    /// <summary>A circle in which dropping cards is allowed or forbidden.</summary>
    public sealed class SpawnAreaData
    {
        public Vector3 pos;
        public float radius;
        public int index;

        /// <summary>Seconds left. 0 or less means that the time is not limited.</summary>
        public float time;

        /// <summary>Number of drops left. 0 or less means that the number is not limited.</summary>
        public int count;
    }

    /// <summary>The circles that abilities and scripts have added for one team, in the order in which they were added.</summary>
    private sealed class TeamAreas
    {
        public readonly OrderedDictionary<int, SpawnAreaData> Dragable = new();
        public readonly OrderedDictionary<int, SpawnAreaData> Forbid = new();

        /// <summary>True if a circle was added since the last call of <see cref="RefreshAllTeams"/>.</summary>
        public bool Changed;

        public void Clear()
        {
            Dragable.Clear();
            Forbid.Clear();
            Changed = false;
        }
    }

    private const int FirstSequenceId = 100;
    private const float RefreshCycle = 0.5f;

    protected GameMain gameMain_ = null!;
    private readonly TeamAreas blueAreas = new();
    private readonly TeamAreas redAreas = new();
    private readonly List<SpawnAreaData> dragableAreaList = new();
    private readonly List<SpawnAreaData> forbidAreaList = new();
    private readonly List<SpawnAreaData> returnBufferList = new();
    private readonly SpawnAreaData hrSummonRangeBuffer = new() { index = 1 };
    private int refreshAreaLastFrame = -1;
    private int spwanAreaDataSequenceId = FirstSequenceId;
    private GameUser? bottomUser;
    private GameUser? topUser;
    private float refreshCycleTime;
    private bool needNeturalRefresh;

    public virtual void Release()
    {
        blueAreas.Clear();
        redAreas.Clear();
        dragableAreaList.Clear();
        forbidAreaList.Clear();
        returnBufferList.Clear();
        dicChangeDraggableInGameByTeam.Clear();
        gameMain_ = null!;
        bottomUser = null;
        topUser = null;
    }

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Init()
    {
        bottomUser = gameMain_.UserManager_.BottomUser;
        topUser = gameMain_.UserManager_.TopUser;
        Reset();
    }

    public void Reset()
    {
        refreshAreaLastFrame = -1;
        ResetSpawnAreaDataSequenceId();
        blueAreas.Clear();
        redAreas.Clear();
        refreshCycleTime = 0f;
        needNeturalRefresh = false;
        ResetCircleMaps();
    }

    private TeamAreas? Areas(enumTeam team) =>
        team switch
        {
            enumTeam.Blue => blueAreas,
            enumTeam.Red => redAreas,
            _ => null,
        };

    public SpawnAreaData CreateSpawnAreaData() => new() { index = GetSpawnAreaDataSequenceId() };

    /// <summary>Returns a number that no circle has yet.</summary>
    public int GetSpawnAreaDataSequenceId() => ++spwanAreaDataSequenceId;

    public void ResetSpawnAreaDataSequenceId() => spwanAreaDataSequenceId = FirstSequenceId;

    public void AddDragableArea(enumTeam team, SpawnAreaData data)
    {
        if (Areas(team) is { } areas)
        {
            areas.Dragable.Add(data.index, data);
            areas.Changed = true;
        }
    }

    public void AddForbidDragableArea(enumTeam team, SpawnAreaData data)
    {
        if (Areas(team) is { } areas)
        {
            areas.Forbid.Add(data.index, data);
            areas.Changed = true;
        }
    }

    public void RemoveDragableArea(enumTeam team, int index) => Areas(team)?.Dragable.Remove(index);

    public void RemoveForbidDragableArea(enumTeam team, int index) => Areas(team)?.Forbid.Remove(index);

    /// <summary>
    /// Returns the circle around the team's Herald, if he lives, and the circles in which the team can drop cards. Use the list at once,
    /// because later calls change it.
    /// </summary>
    public List<SpawnAreaData> GetSummonRange(enumTeam team)
    {
        FillSummonRange(team, returnBufferList);
        return returnBufferList;
    }

    /// <summary>Returns the circles in which the team can't drop cards. Use the list at once, because later calls change it.</summary>
    public List<SpawnAreaData> GetForbidRange(enumTeam team)
    {
        FillForbidRange(team, returnBufferList);
        return returnBufferList;
    }

    private void FillSummonRange(enumTeam team, List<SpawnAreaData> list)
    {
        list.Clear();
        GetHrSummonRange(team, list);
        AddAll(Areas(team)?.Dragable, list);
    }

    /// <summary>Adds the circle around the team's Herald. Returns false if no Herald of the team lives.</summary>
    public bool GetHrSummonRange(enumTeam team, List<SpawnAreaData> list)
    {
        GameUser? owner =
            bottomUser?.Team == team ? bottomUser
            : topUser?.Team == team ? topUser
            : null;
        if (owner is not { IsHrActive: true, HrUnit: { } herald })
            return false;
        hrSummonRangeBuffer.pos = herald.Position;
        hrSummonRangeBuffer.radius = gameMain_.Rule_.GetHRSummonRadius();
        list.Add(hrSummonRangeBuffer);
        return true;
    }

    private void FillForbidRange(enumTeam team, List<SpawnAreaData> list)
    {
        list.Clear();
        AddAll(Areas(team)?.Forbid, list);
    }

    private static void AddAll(OrderedDictionary<int, SpawnAreaData>? circles, List<SpawnAreaData> list)
    {
        for (int i = 0; i < (circles?.Count ?? 0); i++)
            list.Add(circles!.GetAt(i).Value);
    }

    /// <summary>Reduces the time left of the team's circles. Returns true if one of them has ended.</summary>
    public bool CheckDuration_DragableArea(enumTeam team, float deltaTime)
    {
        if (Areas(team) is not { } areas)
            return false;
        bool dragableEnded = Age(areas.Dragable, deltaTime);
        return Age(areas.Forbid, deltaTime) || dragableEnded;
    }

    private static bool Age(OrderedDictionary<int, SpawnAreaData> circles, float deltaTime)
    {
        bool ended = false;
        for (int i = circles.Count - 1; i >= 0; i--)
        {
            SpawnAreaData circle = circles.GetAt(i).Value;
            if (!(circle.time > 0f))
                continue;
            circle.time -= deltaTime;
            if (circle.time <= 0f)
            {
                circles.RemoveAt(i);
                ended = true;
            }
        }
        return ended;
    }

    /// <summary>
    /// Called when a card was played. If the position lies in circles with a limited number of drops, the first of them loses one drop.
    /// This is done separately for open and forbidden circles. Returns true if a circle was removed because it has no drops left.
    /// </summary>
    public bool CheckCountDragableArea(enumTeam team, Vector3 summonPos)
    {
        if (Areas(team) is not { } areas)
            return false;
        bool dragableUsedUp = Count(areas.Dragable, summonPos);
        return Count(areas.Forbid, summonPos) || dragableUsedUp;
    }

    private static bool Count(OrderedDictionary<int, SpawnAreaData> circles, Vector3 summonPos)
    {
        for (int i = 0; i < circles.Count; i++)
        {
            SpawnAreaData circle = circles.GetAt(i).Value;
            if (circle.count < 1 || !Covers(circle, summonPos))
                continue;
            circle.count--;
            if (circle.count > 0)
                return false;
            circles.RemoveAt(i);
            return true;
        }
        return false;
    }

    private static bool Covers(SpawnAreaData circle, Vector3 pos) => (pos - circle.pos).sqrMagnitude < circle.radius * circle.radius;

    public bool CheckRefreshArea(enumTeam team) => Areas(team) is { Changed: true };

    public void OnUpdate(float deltaTime)
    {
        bool bottomChanged = bottomUser != null && CheckDuration_DragableArea(bottomUser.Team, deltaTime);
        bool topChanged = topUser != null && CheckDuration_DragableArea(topUser.Team, deltaTime);
        if (gameMain_.IsNeedRefreshUpdatePerTick)
        {
            refreshCycleTime -= deltaTime;
            if (refreshCycleTime <= 0f)
            {
                refreshCycleTime = RefreshCycle;
                bottomChanged = NeedsPeriodicRefresh(bottomUser, bottomChanged);
                topChanged = NeedsPeriodicRefresh(topUser, topChanged);
                if (needNeturalRefresh)
                {
                    RefreshArea(enumTeam.Neutral, true);
                    needNeturalRefresh = false;
                }
            }
        }
        if (bottomChanged)
            RefreshArea(bottomUser!.Team, false);
        if (topChanged)
            RefreshArea(topUser!.Team, false);
    }

    /// <summary>
    /// Whether the circles of the player's team may have changed. As long as his Herald lives, the circle around the Herald can move.
    /// </summary>
    private bool NeedsPeriodicRefresh(GameUser? user, bool changed)
    {
        if (user == null || !(user.IsHrActive || CheckRefreshArea(user.Team) || changed))
            return false;
        if (user.Team == gameMain_.UserManager_.MyTeam)
            needNeturalRefresh = true;
        return true;
    }

    /// <summary>If the card can be dropped, returns true and moves <paramref name="dragPos"/> to the square on which it lands.</summary>
    public bool FigureOutCanDrop(GameUser owner, CardProperty cardProp, UnitProperty? unitProp, ref Vector3 dragPos)
    {
        PathNode? node =
            cardProp.CARD_TYPE == enumCardType.SPELL
                ? gameMain_.NodeContainor_.FindClosestNode(dragPos)
                : FindSummonNode(owner, cardProp, unitProp, dragPos);
        if (node == null)
            return false;
        dragPos = node.position;
        return true;
    }

    private PathNode? FindSummonNode(GameUser owner, CardProperty cardProp, UnitProperty? unitProp, Vector3 dragPos)
    {
        GameLevel level = gameMain_.GameLevel_;
        bool isSummonSpell = cardProp.CARD_TYPE == enumCardType.SPELL_SUMMON;
        int[][]? map = !isSummonSpell && CheckUseSpawnBasic(cardProp, gameMain_) ? level.BasicDragable : level.Dragable;
        if (map == null)
            return null;
        return gameMain_.NodeContainor_.FindClosestNode_withOutCloseNode_inRadius_nCheckDragArea(
            unitProp?.MOVETYPE ?? enumUnitMoveType.NONE,
            dragPos,
            Math.Max(cardProp.RADIUS, 1f),
            map,
            isSummonSpell ? enumTeam.Neutral : owner.Team
        );
    }

    /// <summary>
    /// Whether the card can only be placed on the ground that the level allows, whatever circles there are. This holds for Heralds and
    /// buildings, except in card trainings and tutorials.
    /// </summary>
    public bool CheckUseSpawnBasic(CardProperty cardProp, GameMain gameMain) =>
        cardProp.IsUseSpawnBasic() && !gameMain.IsCardTraining && !gameMain.IsTutorial;
}
