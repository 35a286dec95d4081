namespace RuneClash.Battle;

// Finds out where the selected card can be dropped, and handles the drop.
public sealed partial class GameCardManager
{
    private PathNode? node;
    private PathNode[][]? nodes;

    // Index of the last column and of the last row of the map.
    private int mapWidth;
    private int mapDepth;
    private bool canDrop = true;

    /// <summary>Milliseconds that a live battle may lag behind real time. With a longer lag a reserved card is not played yet.</summary>
    private const int LongestLag = 1000;

    // `reserveGameCard` was dropped before there was enough mana. It is played as soon as there is.
    private GameCard? reserveGameCard;
    private Vec3 reservedropPos;
    private Vec3 waitdropPos;

    public GameCard? ReserveGameCard => reserveGameCard;

    /// <summary>Centre of the screen. Cards can be dropped only while the terrain is visible there.</summary>
    private static Vec2 keyPos => new Vec2(Display.Width, Display.Height) / 2;

    private static float GroundY => GameConfig.Instance.GroundY;

    /// <summary>Finds the place where the selected card would be dropped, and shows its preview there.</summary>
    /// <param name="onlyOutside">true: does nothing for a card that is still in the hand.</param>
    public void CheckCardDrop(bool onlyOutside)
    {
        if (
            selectGameCard is not { user: { } owner } card
            || (onlyOutside && !card.IS_DRAG_OUT)
            || Match is not { } match
            || !GroundAt(mScreenPos, out Vec3 hit)
        )
            return;
        K.Vector3 place = new(hit.X, hit.Y, hit.Z);
        if (card.CardMode_ == GameCard.CardMode.Skill)
        {
            if (card.CardProp is { } skillRow && (match.IsTutorial || match.IsCardTraining))
                canDrop = match.SpawnArea_.FigureOutCanDrop(owner, skillRow, card.UnitProp, ref place);
            card.SetDragPositionOnTerrain(place);
            return;
        }
        if (card.inGameCardData is not { } data || card.CardProp is not { } row || card.UnitProp is not { } unit)
            return;
        bool isNew = data.isXManaChanged || previewMan is { isCreatePreviewUnit: false };
        if (SnapOf(row, data) is { } snapped)
            Snap(match, card.Team, snapped, ref place);
        else
            canDrop = match.SpawnArea_.FigureOutCanDrop(owner, row, unit, ref place);
        if (!previewMan.IsAlive())
            return;
        if (canDrop)
            previewMan.CreatePreviewObj(isNew, card, row, unit);
        previewMan.SetPostion(new(place.x, GroundY, place.z));
    }

    /// <summary>Marks the ground where the selected card can't be dropped.</summary>
    public void OnRefreshSpawnArea()
    {
        if (selectGameCard is not { } card || !card.IsUseSpwanArea())
        {
            SpawnAreaManager.Instance?.HideArea();
            return;
        }
        Match?.SpawnArea_.RefreshAreaAll(true);
        SpawnAreaManager.Instance?.Show(card.CardType == enumCardType.SPELL_SUMMON ? enumTeam.Neutral : card.Team, true);
    }

    private void CardUpEvent(GameCard card)
    {
        if (!IsPlaying || selectGameCard is not { } held)
            return;
        if (!isCanUseCard(held))
        {
            held.Active(true, true);
            UnSelected(true);
            return;
        }
        if (ContainUiArea(held))
        {
            held.Active(true, true);
            if (!held.IsPressedLock())
                held.OnKickerLock(false);
            // The card stays selected and waits for a tap on the board, unless the touch was cancelled. An X-mana card takes in mana while
            // it is held. If it got less than its minimum cost, it is deselected, too.
            bool isTooSmall =
                held.isCanXMana && held.CardProp is { } row && (int)selectedCardPreviewPressCost < row.FindMinimumCost(held.Level);
            // A card for which mana is missing doesn't follow the touch. After a drag to the board the player doesn't expect that the next
            // tap there plays it.
            bool isDroppedInVain = refused == held && !IsInHand(PointOf(held, mScreenPos));
            UnSelected(isTooSmall || isDroppedInVain || Pointer.Cancelled);
            return;
        }

        bool isDropped = false;
        if (
            !held.IsDragOutLock()
            && !IsTouchLost
            && canDrop
            && previewMan.IsAlive()
            && GroundAt(keyPos, out _)
            && (held.CardMode_ == GameCard.CardMode.Skill || previewMan.isCreatePreviewUnit)
        )
        {
            // Only one card can wait. But if the dropped card is refused, the other one goes on waiting.
            if (reserveGameCard is { } reserved && reserved != held && held.CardType != enumCardType.HERALD && held.CanReserve())
            {
                reserved.Active(true, true);
                CancleReserve();
            }
            isDropped = EndInGround(previewMan.GetSelectPostion());
        }
        held.OnKickerLock(false);
        if (!isDropped)
        {
            held.Active(true, true);
            if (!IsTouchLost && held.CardMode_ != GameCard.CardMode.Skill && !canDrop)
                Refuse(held, "TXT_INGAME_CANT_DROP");
            else
                CheckSoundEvent(enumSoundEvent.CardHome);
        }
        else if (held.CardMode_ == GameCard.CardMode.Skill)
        {
            held.Active(true, false);
        }
        UnSelected(true);
    }

    private void HidePrice()
    {
        if (previewMan is { selectPreviewUnitHudObj: not null })
            previewMan.Show_HUD_AREA(false);
    }

    /// <summary>The touch was cancelled or ended outside the window. The card must not be dropped then.</summary>
    private bool IsTouchLost =>
        Pointer.Cancelled || mScreenPos.X < 0 || mScreenPos.Y < 0 || mScreenPos.X >= Display.Width || mScreenPos.Y >= Display.Height;

    /// <returns>false when the card can't be played and goes back to the hand.</returns>
    private bool EndInGround(Vec3 place)
    {
        GameCard card = selectGameCard!;
        if (card.CardMode_ == GameCard.CardMode.Skill)
        {
            card.OnUseCard();
            return true;
        }
        if (!card.isCanConsumeCost())
        {
            if (!card.CanReserve() || !previewMan.IsAlive())
            {
                previewMan.OrNone()?.RemovePreviewObj();
                Refuse(card);
                return false;
            }
            reserveGameCard = card;
            reservedropPos = previewMan.GetSelectPostion();
            previewMan.CreateReserveObj(card, reservedropPos);
            card.Show(false);
            HidePrice();
            TellMissingMana();
            return true;
        }
        if (!Send(card, place))
            return false;
        if (previewMan.IsAlive())
        {
            waitdropPos = previewMan.GetSelectPostion() with { Y = GroundY };
            previewMan.CopyWaitPreviewObj(card, waitdropPos);
            HidePrice();
        }
        card.OnUseCard();
        return true;
    }

    /// <summary>Sends the command that plays the card. The mana for it stays set aside until the battle runs the command.</summary>
    private static bool Send(GameCard card, Vec3 place)
    {
        if (
            card.UnitProp is not { } unit
            || card.inGameCardData is not { } data
            || card.user is not { } owner
            || GameUserInput.Instance is not { } input
        )
            return false;
        if (unit.UNIT_TYPE == enumUnitType.HERALD)
        {
            input.CreateHrUnit(place.X, place.Z, owner.UserId, data.UpgradeProp?.LEVEL ?? 1);
            return true;
        }
        int xManaCost = (int)data.PreviewUseCost;
        bool isKicked = card.CardMode_ == GameCard.CardMode.Kickered;
        // `level` has no effect: the unit gets the level of the player's card.
        if (card.isExtra)
            input.CreateExtraUnit(place.X, place.Z, data.slotUniqueId, owner.UserId, xManaCost, level: 1, isKicked);
        else
            input.CreateUnit(place.X, place.Z, data.slotUniqueId, owner.UserId, xManaCost, level: 1, isKicked);
        owner.PromiseCost(data.slotUniqueId, data.ActuallyCost);
        return true;
    }

    /// <summary>
    /// Whether the battle lags behind real time, for example after the computer was busy. The frames that it still has to run may change
    /// the hand, so a reserved card waits.
    /// </summary>
    private bool IsCatchingUp =>
        Match is { IsMulti: true, Simulator_: { } battle } && battle.FrameController.RealPlayTimeMs - battle.CurrentPlayTimeMs > LongestLag;

    /// <summary>
    /// Plays the reserved card when there is enough mana. If its place is closed by then, the card goes back to the hand.
    /// </summary>
    private void ProcessReserveGameCard()
    {
        if (reserveGameCard is not { } card || !card.isCanConsumeCost() || IsCatchingUp)
            return;
        if (!IsStillOpen(card, reservedropPos))
        {
            CancleReserve();
            Refuse(card, "TXT_INGAME_CANT_DROP");
            return;
        }
        reserveGameCard = null;
        if (!Send(card, reservedropPos))
        {
            previewMan.OrNone()?.ReserveObj_Hide();
            card.Active(true, true);
            card.Show(true);
            return;
        }
        if (previewMan.IsAlive())
        {
            waitdropPos = previewMan.GetReservePostion() with { Y = GroundY };
            previewMan.ReserveObj_Wait(card, waitdropPos);
        }
        card.OnUseCard();
    }

    /// <summary>
    /// Whether the reserved card can still be dropped at its place. A living Herald opens an area around him for cards, and abilities can
    /// close areas. Both may have changed meanwhile.
    /// </summary>
    private bool IsStillOpen(GameCard card, Vec3 reserved)
    {
        if (
            card is not { user: { } owner, CardProp: { } row, inGameCardData: { } data }
            || Match is not { } match
            || SnapOf(row, data) != null
        )
            return true;
        K.Vector3 place = new(reserved.X, reserved.Y, reserved.Z);
        return match.SpawnArea_.FigureOutCanDrop(owner, row, card.UnitProp, ref place)
            && Vec3.Distance(new(place.x, reserved.Y, place.z), reserved) < 0.5f;
    }

    private void CancleReserve()
    {
        if (reserveGameCard is not { } card)
            return;
        reserveGameCard = null;
        previewMan.OrNone()?.ReserveObj_Hide();
        UnSelectCard(card);
        ResetCardPress();
        InitToolTip();
        card.Active(true, true);
        card.Show(true);
    }

    private static UpGradeProperty? SnapOf(CardProperty row, UnitCardData data) =>
        row.CARD_TYPE is not (enumCardType.HERALD or enumCardType.GUARDIAN)
        && data.UpgradeProp is UpGradeProperty { SUMMON_TYPE: enumSUMMONTYPE.Snap } snapped
            ? snapped
            : null;

    /// <summary>For cards that can stand only at fixed places of the map: moves `place` to the nearest one.</summary>
    private void Snap(GameMain match, enumTeam team, UpGradeProperty row, ref K.Vector3 place)
    {
        K.Vector3 touched = new(place.x, GroundY, place.z);
        match.NodeContainor_.ConvertToNodeXY_ClampMapSize(touched, out int touchedX, out int touchedY);
        float best = float.MaxValue;
        foreach (K.Vector2 entry in row.SnapPos)
        {
            int snapRow = (int)entry.x;
            int snapColumn = (int)entry.y;
            if (snapRow < 0 && snapColumn < 0)
                continue;
            // The table gives rows and columns for Blue. They are mirrored for Red. If one of them is negative, the card keeps the row or
            // column that the player touched.
            int x =
                snapColumn < 0 ? touchedX
                : team == enumTeam.Red ? mapWidth - snapColumn
                : snapColumn;
            int y =
                snapRow < 0 ? touchedY
                : team == enumTeam.Red ? mapDepth - snapRow
                : snapRow;
            if (nodes == null || x < 0 || x >= nodes.Length || y < 0 || y >= nodes[x].Length || nodes[x][y] is not { } found)
                continue;
            node = found;
            canDrop = true;
            float distance = (found.position - touched).magnitude;
            if (distance >= best)
                continue;
            best = distance;
            place = found.position;
        }
    }

    private bool GroundAt(Vec2 screenPos, out Vec3 point)
    {
        point = default;
        return mainCamera.IsAlive() && SolidBox.Hit(mainCamera.RayAt(screenPos), GameConfigForGantry.Layer_Terrain, out point);
    }
}
