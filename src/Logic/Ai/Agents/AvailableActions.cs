/*
 * Works out which cards and which Herald skill a user can play now, at what cost and in which
 * cells. AvailableActions.SetData drops the previous results, fills a cell list per kind of drop
 * area and then calls AddAction for the Herald, the extra card and the hand. AddAction picks a
 * list with ChooseCells and lets a pooled AvailableAction test mana and cells; a failed one goes
 * back to the pool. Actions refer to cell lists that AvailableActions owns and refills, so don't
 * keep them past the next Clear or SetData. Initialize must come first, because AddAction returns
 * null without an agent.
 */
using System.Collections.Generic;

namespace K.Logic.AI_ML;

/// <summary>An action that an agent can take now.</summary>
public sealed class AvailableAction
{
    /// <summary>
    /// Zero is no member, so an action whose type is still 0 after Clear has not been filled
    /// successfully.
    /// </summary>
    public enum Type
    {
        NormaCard = 1,
        HrCard = 2,
        HrSkill = 3,
        ExtraCard = 4,
    }

    /// <summary>
    /// The numbers are part of the key that GetCells builds, so two kinds must not share one. None
    /// goes with a null cell list and therefore doesn't reach GetCells.
    /// </summary>
    public enum DragableType
    {
        None = -1,
        Dragable = 0,
        DragableBasic = 1,
        DragableSpell = 2,
        DragableSpellSummon = 3,
        DragableSnap = 4,
    }

    public int type;
    public int cardid;
    public int slotid;
    public float hrSkillRadius;
    public float hr_position_x;
    public float hr_position_z;
    /// <summary>
    /// Stays empty for HrCard and HrSkill, because SetData collects costs for NormaCard and
    /// ExtraCard alone.
    /// </summary>
    public List<int> useableCosts = new(15);
    /// <summary>
    /// Scratch list for CollectCosts, which empties it before use. It holds the costs before
    /// effectCost is added.
    /// </summary>
    private readonly List<int> xManaCosts = new(15);
    public List<int>? dragablePositions;

    public void Clear()
    {
        type = 0;
        cardid = 0;
        slotid = 0;
        hrSkillRadius = 0f;
        hr_position_x = 0f;
        hr_position_z = 0f;
        useableCosts.Clear();
        // Drops the reference instead of emptying the list: the list belongs to AvailableActions
        // and other cards of the same kind and size may use it too.
        dragablePositions = null;
    }

    /// <summary>
    /// Call this after SetData, which starts with Clear and would reset these values to 0.
    /// </summary>
    public void SetHrSkill(float x, float z, float radius)
    {
        hr_position_x = x;
        hr_position_z = z;
        hrSkillRadius = radius;
    }

    public API_Result SetData(
        Type actionType,
        UnitCardData card,
        float mana,
        DragableType dragable,
        List<int>? cells,
        AvailableActions owner
    )
    {
        // The object comes from a pool and may hold values of another card, or the partial result
        // of a failed attempt.
        Clear();
        // Skills and spells may go without cells; for the rest, a missing or empty list makes the
        // action fail below. A card without CardProp counts as one that needs cells.
        bool needsCells = actionType != Type.HrSkill && card.CardProp?.CARD_TYPE != enumCardType.SPELL;
        if (actionType is Type.NormaCard or Type.ExtraCard)
        {
            CollectCosts(card, mana);
            // An X mana card may yield no cost at all, hence the count test. A fixed cost is added
            // without looking at the mana, so the comparison is what rejects it: with 2.9 mana, a
            // cost of 3 fails.
            if (useableCosts.Count == 0 || mana < useableCosts[0])
                return API_Result.Err_NotEnoughMana;
        }
        if (cells != null)
            dragablePositions = owner.GetCells(dragable, cells, needsCells ? GetHalfRadius(card) : 0);
        if (needsCells && (dragablePositions == null || dragablePositions.Count == 0))
            return API_Result.Err_DragablePositionIsNull;
        // Set last, so that a failed call leaves type, cardid and slotid at 0.
        type = (int)actionType;
        cardid = card.CardId;
        slotid = card.slotUniqueId;
        return API_Result.OK;
    }

    private void CollectCosts(UnitCardData card, float mana)
    {
        if (!card.isCanXMana)
        {
            useableCosts.Add(card.ActuallyCost);
            return;
        }
        xManaCosts.Clear();
        // Mana is cut to a whole number first, so 4.8 is passed as 4. effectCost is then added to
        // each result: a listed cost of 3 with an effectCost of -1 becomes 2.
        card.CardProp!.GetAvailableXManaCost(xManaCosts, card.Level, (int)mana, card.effectCost);
        foreach (int cost in xManaCosts)
            useableCosts.Add(cost + card.effectCost);
    }

    /// <summary>
    /// The radius is raised to at least 1, then halved and cut to a whole number: 1 gives 0, 3
    /// gives 1 and 4 gives 2. With 0, GetCells skips the test of neighbouring cells.
    /// </summary>
    private static int GetHalfRadius(UnitCardData card) => (int)(System.Math.Max(1f, card.CardProp?.RADIUS ?? 0f) * 0.5f);
}

/// <summary>The actions that an agent can take now, with the cells in which each card can be dropped.</summary>
public sealed class AvailableActions
{
    private const int CellCapacity = 2000;

    public List<AvailableAction> actions = new(10);

    private readonly PoolObject<AvailableAction> poolObject = new();
    private readonly List<int> dragablePositions = new(CellCapacity);
    private readonly List<int> dragableBasicPositions = new(CellCapacity);
    private readonly List<int> dragableSpellPositions = new(CellCapacity);
    private readonly List<int> dragableSpellSummonPositions = new(CellCapacity);
    /// <summary>
    /// Finished cell lists by kind and size. The lists are emptied in place, so their memory is
    /// used again.
    /// </summary>
    private readonly Dictionary<int, List<int>> dragableApplyRadiusPositions = new();
    /// <summary>
    /// Snap cells by card id. They depend on the map and the team but not on the current spawn
    /// areas, so they outlive Clear and are dropped in Initialize.
    /// </summary>
    private readonly Dictionary<int, List<int>> dragableSnapPositionsDic = new();
    private readonly HashSet<int> allowedCells = new(CellCapacity);
    private GameMain? match;
    private AIAgent? aiAgent;

    public void Initialize(GameMain gameMain, AIAgent agent)
    {
        match = gameMain;
        aiAgent = agent;
        actions.Clear();
        ClearCells();
        dragableSnapPositionsDic.Clear();
    }

    public void Clear()
    {
        // Return the actions to the pool before the list is emptied, or they would be lost for
        // reuse.
        foreach (AvailableAction action in actions)
            poolObject.Push(action);
        actions.Clear();
        ClearCells();
    }

    private void ClearCells()
    {
        dragablePositions.Clear();
        dragableBasicPositions.Clear();
        dragableSpellPositions.Clear();
        dragableSpellSummonPositions.Clear();
        OnClear_dragableApplyRadiusPosition();
    }

    public void OnClear_dragableApplyRadiusPosition()
    {
        foreach (List<int> cells in dragableApplyRadiusPositions.Values)
            cells.Clear();
    }

    /// <summary>
    /// The cell lists must be complete before the first AddAction. GetDragableSnap in particular
    /// keeps its result until the next Initialize, so an empty spell list would leave a snap card
    /// without cells for that long.
    /// </summary>
    public void SetData(GameMain gameMain, GameUser user)
    {
        Clear();
        gameMain.SpawnArea_.RefreshAreaAll(false);
        Helper.GetSpwanAreas(dragablePositions, gameMain, user.Team);
        Helper.GetBasicSpwanAreas(dragableBasicPositions, gameMain, user.Team);
        Helper.GetSpwanAreas(dragableSpellSummonPositions, gameMain, enumTeam.Neutral);
        Helper.GetSpwanAreasForSpell(dragableSpellPositions, gameMain);

        GameCardDataManager? cards = gameMain.GetGameCardDataMgr(user.UserId);
        if (cards == null)
            return;
        float mana = user.GetAvailableCost();
        if (cards.heraldCard != null)
        {
            UnitSkill? skill = user.IsHrActive ? user.HrUnit!.SkillCtrl.HR_SKILL : null;
            if (skill != null && user.HasSkillPointForUseHrSkill && !skill.IsRemainCoolTime)
            {
                Vector3 position = user.HrUnit!.Position;
                // AddAction returns null for a locked card, hence the conditional call. The skill
                // gets no cells; the agent receives the Herald's position and the range instead.
                AddAction(AvailableAction.Type.HrSkill, cards.heraldCard, mana)?.SetHrSkill(position.x, position.z, skill.skillProp.RANGE);
            }
            if (user.IsSummonableHrUnitForUserAI())
                AddAction(AvailableAction.Type.HrCard, cards.heraldCard, mana);
        }
        if (cards.extraCard != null)
            AddAction(AvailableAction.Type.ExtraCard, cards.extraCard, mana);
        foreach (UnitCardData? card in cards.handCardArray)
        {
            if (card != null)
                AddAction(AvailableAction.Type.NormaCard, card, mana);
        }
    }

    public AvailableAction? AddAction(AvailableAction.Type type, UnitCardData card, float mana)
    {
        if (aiAgent == null || !aiAgent.IsUnLockedCard(card.slotUniqueId))
            return null;
        (AvailableAction.DragableType dragable, List<int>? cells) =
            type == AvailableAction.Type.HrSkill ? (AvailableAction.DragableType.None, null) : ChooseCells(card);
        AvailableAction action = poolObject.Pop();
        if (action.SetData(type, card, mana, dragable, cells, this) != API_Result.OK)
        {
            // Nothing else refers to the failed action yet, so it can go straight back to the
            // pool.
            poolObject.Push(action);
            return null;
        }
        actions.Add(action);
        return action;
    }

    /// <summary>
    /// The order of the tests matters: a snap card keeps its own squares whatever its type is, and
    /// a card that ignores spawn areas gets the whole map before its type is looked at.
    /// </summary>
    private (AvailableAction.DragableType Kind, List<int> Cells) ChooseCells(UnitCardData card)
    {
        if (card.UpgradeProp is UpGradeProperty { SUMMON_TYPE: enumSUMMONTYPE.Snap })
            return (AvailableAction.DragableType.DragableSnap, GetDragableSnap(dragableSpellPositions, card));
        if (!card.isUseSpawnArea)
            return (AvailableAction.DragableType.DragableSpell, dragableSpellPositions);
        return card.CardProp?.CARD_TYPE switch
        {
            enumCardType.HERALD or enumCardType.BUILDING => (AvailableAction.DragableType.DragableBasic, dragableBasicPositions),
            enumCardType.SPELL_SUMMON => (AvailableAction.DragableType.DragableSpellSummon, dragableSpellSummonPositions),
            _ => (AvailableAction.DragableType.Dragable, dragablePositions),
        };
    }

    /// <summary>
    /// Returns the cells in which a card of this size can be dropped. Most cards of the same kind and size share one list.
    /// </summary>
    internal List<int> GetCells(AvailableAction.DragableType dragable, List<int> cells, int halfRadius)
    {
        // DragableBasic with a half radius of 2 gives 12. Kinds are 10 apart, so half radii from 0
        // to 9 can't collide.
        int key = (int)dragable * 10 + halfRadius;
        // Cards with fixed positions don't share a list, because each of them has other cells.
        if (dragable == AvailableAction.DragableType.DragableSnap || !dragableApplyRadiusPositions.TryGetValue(key, out List<int>? result))
            dragableApplyRadiusPositions[key] = result = new List<int>(CellCapacity);
        // A filled list was built since the last clearing and is still valid. An empty one is
        // either new or had no matching cell, and is calculated now.
        if (result.Count > 0)
            return result;
        if (halfRadius == 0)
        {
            result.AddRange(cells);
            return result;
        }
        // The set makes the neighbour lookups fast. With a half radius of 1, a cell stays if the 3
        // by 3 block around it is allowed, so a large unit keeps its distance from the border of
        // the area.
        allowedCells.Clear();
        foreach (int cell in cells)
            allowedCells.Add(cell);
        Helper.GetAvailableIndexs_Range(result, allowedCells, cells, halfRadius, match!.NodeContainor_.depth);
        return result;
    }

    /// <summary>
    /// Returns the cells of a card that can be played only on certain squares, see <see cref="UpGradeProperty.SnapPos"/>.
    /// </summary>
    private List<int> GetDragableSnap(List<int> cells, UnitCardData card)
    {
        if (dragableSnapPositionsDic.TryGetValue(card.CardId, out List<int>? snap))
            return snap;
        snap = new List<int>(CellCapacity);
        dragableSnapPositionsDic.Add(card.CardId, snap);
        NodeContainor nodes = match!.NodeContainor_;
        bool reverse = aiAgent!.User_.Team == enumTeam.Red;
        // A place with fixed row and column gives the same index for every cell of the loop, so
        // duplicates have to be filtered out.
        HashSet<int> known = new();
        foreach (int cell in cells)
        {
            foreach (Vector2 place in ((UpGradeProperty)card.UpgradeProp!).SnapPos)
            {
                int snapRow = (int)place.x;
                int snapColumn = (int)place.y;
                // SnapPos holds the row in x and the column in y, and a negative number leaves
                // that coordinate open. With depth 32, row 5 and column 3 give 3 * 32 + 5 = 101
                // for Blue. With row 5 and column -1, x comes from the cell, so row 5 is added in
                // all columns. Red has fixed coordinates mirrored: row 5 becomes 32 - 1 - 5 = 26.
                int x =
                    snapColumn < 0 && snapRow >= 0 ? cell / nodes.depth
                    : reverse ? nodes.width - 1 - snapColumn
                    : snapColumn;
                int z =
                    snapRow < 0 ? cell % nodes.depth
                    : reverse ? nodes.depth - 1 - snapRow
                    : snapRow;
                int index = x * nodes.depth + z;
                if (known.Add(index))
                    snap.Add(index);
            }
        }
        return snap;
    }
}
