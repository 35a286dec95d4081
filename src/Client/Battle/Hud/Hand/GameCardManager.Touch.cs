namespace RuneClash.Battle;

// Handles touches. They select a card, charge or transform it while it is held, drag it over the board and drop it.
public sealed partial class GameCardManager
{
    // A card shrinks while it is dragged up within the hand. Its scale would be 0 at the local height SmallestAt, but SmallestScale is the
    // minimum.
    private const float SmallestAt = 150;
    private const float SmallestScale = 0.3f;

    private GameCard? selectGameCard;
    private float pressedTime;
    private float lastPressedTime;
    private float tooltipTick;
    private float tooltipTime = 3;
    private Vec2 mScreenPos;
    private Transform? originPrevewCardParent;

    // the card for which Refuse was already called in this touch
    private GameCard? refused;

    public GameCard? SelectGameCard => selectGameCard;

    private bool IsPreviewUsed =>
        UserData.Option_Preview == 1 && Match is { IsCantControl: false, IsTutorial: false, IsCardTraining: false };

    /// <summary>
    /// Whether this is the hand of the local player, or of the player whom he watches. Compares with MainUserId and not with the id of the
    /// account, because the local player has another id in tutorials and card trainings.
    /// </summary>
    private bool IsOwnHand => user is { } owner && owner.UserId == Match?.MainUserId;

    private bool IsOnlyWatched => Match is { IsReplay: true } or { IsObserve: true } || WatchedBattle.Current != null;

    public void OnDownCard(GameCard card)
    {
        refused = null;
        if (IsOnlyWatched)
        {
            InitToolTip();
            SetToolTipCard(card);
        }
        else if (card.isNext)
        {
            InitToolTip();
            SetToolTipCard(card);
            card.Active(true, true);
            UnSelected(true);
        }
        else
        {
            CardDownEvent(card);
        }
    }

    public void OnUpCard(GameCard card)
    {
        if (IsOnlyWatched)
        {
            InitToolTip();
        }
        else if (card.isNext)
        {
            InitToolTip();
            card.Active(true, true);
            UnSelected(true);
        }
        else
        {
            CardUpEvent(card);
        }
    }

    public void OnPressCard(GameCard card) => CardPressEvent(card);

    public void OnDragCard(GameCard card, Vec2 screenPos) => CardDragEvent(card, screenPos, false);

    /// <summary>
    /// Called in each frame while the player holds a card. Within the area of the hand, an X-mana card then takes in mana, and some other
    /// cards turn into their stronger form. Cards that have turned get no more calls.
    /// </summary>
    public void CardPressEvent(GameCard card)
    {
        if (!IsPlaying || selectGameCard == null || selectGameCard != card || !isCanUseCard(card))
            return;
        if (card.IsPressedLock())
        {
            PutBack(card);
            return;
        }
        if (ContainUiArea(card))
        {
            DoCardPress(card);
        }
        else
        {
            ScrollDrag(UICamera.lastEventPosition);
            RefreshPrice();
        }
        OnRefreshSpawnArea();
        SetShowDragUIZone(true);
    }

    /// <param name="card">Not used: the selected card is moved.</param>
    /// <param name="ignoreLastCheck">Not used.</param>
    public void CardDragEvent(GameCard? card, Vec2 screenPos, bool ignoreLastCheck)
    {
        InitToolTip();
        if (!IsPlaying)
            return;
        mScreenPos = screenPos;
        if (selectGameCard is not { } held)
            return;
        held.StopUIAni();
        if (!isCanUseCard(held))
            return;
        if (held.IsDragLock())
        {
            if (held.CardType == enumCardType.HERALD)
                ActiveHrCard(false);
            else
                held.Active(true, true);
            if (held.ContainCardLock(enumCardLockFlag.NotEnoughCost))
                Refuse(held);
            return;
        }
        held.Transform.Position = PointOf(held, screenPos);
        KeepCardDragEvent(held);
        SetShowDragUIZone(true);
    }

    /// <summary>Shows a card as selected: larger, raised and in front of the others.</summary>
    public void SelectCard(GameCard? card)
    {
        if (card?.inGameCardData == null)
            return;
        card.rootTransform.LocalScale = new(initDragScale);
        card.SelectShakeStart();
        card.OnFrameSelect();
        card.SetDragDepth();
        CheckSoundEvent(
            card.CardType != enumCardType.HERALD ? enumSoundEvent.CardPick
            : hrCardMode == GameCard.CardMode.Skill ? enumSoundEvent.heraldSkillPick
            : enumSoundEvent.heraldCardPick
        );
        card.OnSelectUp();
    }

    public void UnSelectCard(GameCard? card)
    {
        ReturnOrigin(card);
        card?.OffFrameSelect();
        card?.SetOriginDepth();
        card?.OnSelectDown();
    }

    /// <param name="clear">
    /// true deselects the card. false returns it to its place, where it stays selected and waits for a tap on the board.
    /// </param>
    public void UnSelected(bool clear)
    {
        if (selectGameCard is { } held)
        {
            previewMan.OrNone()?.RemovePreviewObj();
            if (held.inGameCardData is { } data)
                Match?.Trigger_.CardEvent_.onCardTouched?.Invoke(data, false);
            held.UpdatePreviewTransform(0);
            if (clear)
            {
                // The touch may not have ended yet. Remove the lock that it set when the card was dragged out of the hand.
                held.OnKickerLock(false);
                held.OnDrag_InCardUI();
                UnSelectCard(held);
                ResetCardPress();
                InitToolTip();
                selectGameCard = null;
            }
            else
            {
                ReturnOrigin(held);
            }
        }
        SetShowDragUIZone(false);
        OnRefreshSpawnArea();
        SetPreviewCard(false);
    }

    /// <summary>Returns the selected card to the hand, and also a card that was dropped and waits for enough mana.</summary>
    public void onEvent_AllCardDragUnSelect()
    {
        PutBackSelected();
        CancleReserve();
    }

    /// <summary>Returns the selected card to the hand.</summary>
    public void PutBackSelected()
    {
        if (selectGameCard is not { } held)
            return;
        held.Active(true, true);
        UnSelected(true);
    }

    /// <summary>
    /// Returns the extra card (<see cref="GameExtraCard"/>) to its place if it is selected, or was dropped and waits for enough mana.
    /// </summary>
    public void onEvent_ExtraCardUnSelect()
    {
        if (user?.UserId != Match?.MainUserId)
            return;
        int extra = GameConfig.Instance.ExtraDeckIndex;
        if (selectGameCard is { } held && held.slotUniqueId == extra)
        {
            held.Active(true, true);
            UnSelected(true);
        }
        if (reserveGameCard?.slotUniqueId == extra)
            CancleReserve();
    }

    /// <summary>Locks the cards in the hand. A card that was dropped and waits for enough mana stays on the board.</summary>
    public void AddLockAllGameCardInHand(enumCardLockFlag flags)
    {
        PutBackSelected();
        foreach (GameHandCard? widget in cardUIList)
            widget?.AddCardLock(flags);
        extraCardUI.OrNone()?.AddCardLock(flags);
    }

    public void RemoveLockAllGameCardInHand(enumCardLockFlag flags)
    {
        foreach (GameHandCard? widget in cardUIList)
            widget?.RemoveCardLock(flags);
        extraCardUI.OrNone()?.RemoveCardLock(flags);
    }

    /// <summary>
    /// Whether the player can use this card: not in replays or as a spectator, not the opponent's cards in an online battle, and not a card
    /// that the battle logic is still moving to the hand. The hand may already show such a card. The locks of the card
    /// (<see cref="enumCardLockFlag"/>) don't count here.
    /// </summary>
    public bool isCanUseCard(GameCard? card) =>
        Match is { IsCantControl: false } match && (card == null || ((!match.IsMulti || card.IsMine) && !IsDrawing(card.slotUniqueId)));

    /// <summary>Whether the card is within the area of the hand.</summary>
    public bool ContainUiArea(GameCard card) => IsInHand(card.Transform.Position);

    private bool IsInHand(Vec3 position)
    {
        if (Obj.Get<BoxArea>() is not { } zone)
            return false;
        Box own = zone.bounds;
        Vec3 place = Transform.ToLocal(position);
        return place.X >= own.Min.X && place.X < own.Max.X && place.Y >= own.Min.Y && place.Y < own.Max.Y;
    }

    /// <summary>Called for touches on the board. A card that was selected before is dropped there.</summary>
    public void OnPress(bool pressed)
    {
        if (!IsPlaying)
            return;
        if (pressed && Match is { IsReplay: true } && GameCameraMover.Instance is null or { isDragLock: false })
            replayBtnGroup.OrNone()?.Show();
        if (selectGameCard is not { } held)
            return;
        if (pressed)
            refused = null;
        if (held.IsSelectLock(false) || held.IsPressedLock() || held.IsDragLock() || held.IsDragOutLock())
        {
            held.Active(true, true);
            if (pressed && held.ContainCardLock(enumCardLockFlag.NotEnoughCost))
                Refuse(held);
            return;
        }
        if (pressed)
            SetPreviewCard(true);
        CardDragEvent(held, UICamera.lastEventPosition, false);
        if (!pressed)
        {
            CardUpEvent(held);
            held.OnKeyUp();
        }
    }

    /// <summary>
    /// Called for drags on the board. They move the selected card. If no card is selected, they only change
    /// <see cref="GameCameraMover.inputX"/>, which has no effect.
    /// </summary>
    public void OnDrag(Vec2 delta)
    {
        if (selectGameCard is { } held)
        {
            if (!IsPlaying)
                return;
            if (held.IsSelectLock(false) || held.IsDragLock() || held.IsDragOutLock())
            {
                held.Active(true, true);
                return;
            }
            SetPreviewCard(true);
            CardDragEvent(held, UICamera.lastEventPosition, false);
        }
        else if (GameCameraMover.Instance is { isDragLock: false } mover)
        {
            mover.inputX += delta.X * mover.sensitivity;
        }
    }

    /// <summary>Shows or hides the picture of the selected card beside the place where it would be dropped.</summary>
    public void SetPreviewCard(bool show)
    {
        if (PreviewCard is not { } large)
            return;
        if (!IsPreviewUsed)
        {
            GoHome(large);
            large.SetVislbe(false);
            return;
        }
        large.SetCard(selectGameCard);
        large.SetVislbe(show && selectGameCard != null);
        if (!show)
        {
            GoHome(large);
            return;
        }
        originPrevewCardParent ??= large.Transform.Parent;
        if (previewMan.OrNone()?.selectPreviewUnitHudObj is { } over)
        {
            large.Transform.SetParent(over.Transform, keepPlace: false);
            large.SetPivot();
        }

        void GoHome(TutorialCardPreview moved)
        {
            if (originPrevewCardParent.IsAlive())
                moved.Transform.SetParent(originPrevewCardParent, keepPlace: false);
        }
    }

    public void SetShowDragUIZone(bool show) => dragZoneUIObj.Show(show && Match is { IsCantControl: false });

    public void InitToolTip()
    {
        tooltipTick = 0;
        tooltip.Show(false);
    }

    public void SetToolTipCard(GameCard? card) => card?.UpdateDesc(tooltip, user?.CostPreviewUse ?? 0);

    private void CardDownEvent(GameCard card)
    {
        // `CheckCardDrop` decides later whether the card can be dropped. It checks skills only in tutorials and card trainings. In other
        // battles a skill can be dropped anywhere.
        canDrop = card.CardMode_ == GameCard.CardMode.Skill;
        if (!IsPlaying || !isCanUseCard(card))
            return;
        if (card.IsSelectLock(false))
        {
            // A Herald's card stays as it is. Don't call `ActiveHrCard` here, as `PutBack` does: its animation locks the card, but the card
            // may be usable a moment later.
            if (card.CardType != enumCardType.HERALD)
                card.Active(true, true);
            UnSelected(true);
            // no refusal for a place that is empty because its card was just played
            if (!card.ContainCardLock(enumCardLockFlag.Show | enumCardLockFlag.OnUseCard))
            {
                card.ShakeHead();
                CheckSoundEvent(enumSoundEvent.Refused);
            }
            return;
        }
        if (selectGameCard != card)
        {
            if (selectGameCard is { } former)
            {
                former.Active(true, true);
                UnSelected(true);
            }
            selectGameCard = card;
            // earlier touches are no part of a double tap on this card
            lastPressedTime = float.MaxValue;
            card.StopUIAni();
        }
        else
        {
            card.Active(true, true);
            card.StopUIAni();
            if (lastPressedTime < DB.Instance.ConfigData.DOUBLE_TAB_TIME && card.inGameCardData is { } data && TapAgain(card, data))
                return;
            lastPressedTime = 0;
        }
        SetPreviewCard(true);
        StartPress(card);
        if (card.inGameCardData is { } touched)
            Match?.Trigger_.CardEvent_.onCardTouched?.Invoke(touched, true);
        card.isWaitPrevTransform = card is { inGameCardData.isCanPrevKicker: true, CardMode_: GameCard.CardMode.Kickered };
        OnRefreshSpawnArea();
    }

    /// <summary>
    /// Handles a double tap on the selected card, which deselects it. The tap that has selected the card doesn't count. An X-mana card also
    /// gives back the mana that it has taken in, and a transformed card turns back.
    /// </summary>
    /// <returns>
    /// false when <see cref="GameCard.KickerLock"/> keeps the card from turning back. Then the tap counts as an ordinary press.
    /// </returns>
    private bool TapAgain(GameCard card, UnitCardData data)
    {
        if (data.isCanXMana)
        {
            pressedTime = 0;
            card.UpdatePreviewCost(0);
        }
        else if (data.isCanPrevKicker && card.CardMode_ == GameCard.CardMode.Kickered)
        {
            if (card.IsKickerLock())
                return false;
            card.TransformPrev();
        }
        lastPressedTime = 0;
        SetPreviewCard(false);
        card.Active(true, true);
        UnSelected(true);
        return true;
    }

    private void StartPress(GameCard card)
    {
        SelectCard(card);
        ResetCardPress();
        if (IsOwnHand)
            SceneGame.Instance?.IngameGuide_UseCard(card.CardType);
        if (card.inGameCardData is { isCanXMana: true } data && user is { } owner)
        {
            pressedTime = owner.GetTimePreviewUseWithPacketCostGauge(data.PreviewUseCost, data);
            card.UpdatePreviewCost(owner.CostPreviewUse);
        }
        SetToolTipCard(card);
    }

    private void DoCardPress(GameCard card)
    {
        pressedTime += Clock.UnscaledDelta;
        tooltipTick += Clock.UnscaledDelta;
        if (tooltipTick > tooltipTime)
            tooltip.Show(true);
        if (user is not { } owner || card.inGameCardData is not { } data)
            return;
        if (data.isCanXMana)
        {
            owner.SetCostPreviewUse(pressedTime, data);
            if (data.isXManaChanged)
                SetToolTipCard(card);
            card.UpdatePreviewCost(owner.CostPreviewUse);
            if (IsPreviewUsed)
                PreviewCard?.SetCard(card);
        }
        else if (card.IsKickerLock())
        {
            // The card was dragged out of the hand before its transformation was complete, so the transformation is cancelled.
            if (owner.TransformPreviewUse is > 0 and < 1)
            {
                owner.SetTransformPreviewUse(0);
                card.UpdatePreviewTransform(0);
            }
        }
        else if (data.isCanKicker)
        {
            owner.SetTransformPreviewUse(pressedTime);
            card.UpdatePreviewTransform(owner.TransformPreviewUse);
            if (owner.TransformPreviewUse >= 1)
            {
                card.TransformTarget();
                SetToolTipCard(card);
            }
        }
    }

    private void KeepCardDragEvent(GameCard card)
    {
        if (!IsPlaying)
            return;
        if (!ContainUiArea(card))
        {
            if (card.IsDragOutLock())
            {
                card.Active(true, true);
                ReturnOrigin(card);
                return;
            }
            card.OnKickerLock(true);
            card.Active(false, false);
            card.SetDragOut(true);
            RefreshPrice();
            ScrollDrag(mScreenPos);
            CheckCardDrop(false);
            return;
        }
        card.Active(true, true);
        card.SetDragOut(false);
        float height = card.Transform.LocalPosition.Y;
        float rest = card.GetOriginPos().Y;
        float scale =
            height <= rest
                ? initDragScale
                : MathF.Min(MathF.Max((SmallestAt - height) / (SmallestAt - rest), SmallestScale), initDragScale);
        card.rootTransform.LocalScale = new(scale);
        card.OnDrag_InCardUI();
        previewMan.OrNone()?.RemovePreviewObj();
    }

    private void RefreshPrice()
    {
        if (previewMan is { selectPreviewUnitHudObj: not null })
            previewMan.Refresh_HUD_AREA();
    }

    private void CheckDragOutnDragEvent(GameCard? card)
    {
        if (card is { IS_DRAG_OUT: true })
            KeepCardDragEvent(card);
    }

    private void ReturnOrigin(GameCard? card)
    {
        if (card == null)
            return;
        card.SetOriginPos();
        card.SetOriginScale();
        card.SelectShakeStop();
        InitToolTip();
        if (IsOwnHand && card.inGameCardData != null)
            SceneGame.Instance?.ingameGuide.OrNone()?.RefreshGuideTimer(card.CardType);
    }

    private void ResetCardPress()
    {
        pressedTime = 0;
        user?.ResetPreviewUse();
    }

    /// <summary>Returns a card that can't be used now to its place.</summary>
    private void PutBack(GameCard card)
    {
        if (card.CardType == enumCardType.HERALD)
        {
            UnSelected(true);
            ActiveHrCard(false);
            return;
        }
        card.Active(true, true);
        UnSelected(true);
    }

    /// <summary>Shows that the card can't be used, once in each touch.</summary>
    /// <param name="reason">
    /// Key of the text that tells why. null when mana is missing: the card itself shows that, and a text would cover the board.
    /// </param>
    private void Refuse(GameCard card, string? reason = null)
    {
        if (refused == card || !IsOwnHand || IsOnlyWatched)
            return;
        refused = card;
        card.ShakeHead();
        CheckSoundEvent(enumSoundEvent.Refused);
        if (reason != null)
            MainSystem.ShowInGameCenterToast(StringTable.Get(reason));
        else
            TellMissingMana();
    }

    /// <summary>In most card trainings mana doesn't grow. Tells the player so, because waiting for it would be useless.</summary>
    private void TellMissingMana()
    {
        if (Match is { IsCardTraining: true } match && user is { } owner && owner.ManaRegenTime * match.Rule_.BasicTimeMs / 1000 < 1)
            MainSystem.ShowInGameCenterToast(StringTable.Get("TXT_TRAINING_NO_MANA"));
    }

    /// <summary>
    /// Changes <see cref="GameCameraMover.inputX"/> while a card is dragged at the left or right edge of the screen. This has no effect,
    /// because the camera doesn't follow drags.
    /// </summary>
    private static void ScrollDrag(Vec2 screenPos)
    {
        if (GameCameraMover.Instance is not { isDragLock: false } mover)
            return;
        GameConfigData config = DB.Instance.ConfigData;
        float edge = (float)Display.Width / config.CARDDRAG_SCROLL_DIVIDE;
        if (screenPos.Y < 0 || screenPos.Y >= Display.Height)
            return;
        if (screenPos.X >= 0 && screenPos.X < edge)
            mover.inputX += config.CARDDRAG_SCROLL_SPEED * mover.sensitivity;
        else if (screenPos.X >= Display.Width - edge && screenPos.X < Display.Width)
            mover.inputX -= config.CARDDRAG_SCROLL_SPEED * mover.sensitivity;
    }

    private static Vec3 PointOf(GameCard card, Vec2 screenPos)
    {
        if (CameraOf(card)?.FromScreen(new(screenPos, 0)) is not { } point)
            return card.Transform.Position;
        return point with { Z = 0 };
    }

    /// <summary>The camera that draws the card.</summary>
    private static SceneCamera? CameraOf(GameCard card) => UICamera.Of(card.Obj.Layer)?.cachedCamera ?? UICamera.mainCamera;
}
