/*
 * Keeps the preview figures of one hand in a table by card slot and moves them between three kinds
 * of parent: the dragged selection, the single reservation and a waiting place per slot. Init must
 * run first, since it creates the roots. CreatePreviewObj then shows a card's figures, SetPostion
 * moves them, and a drop passes them to CreateReserveObj or CopyWaitPreviewObj.
 * OnCreatedPreviewUnit finally hides them and drops their table entry. The selection, reservation
 * and waiting table refer to the same list objects as the cache, so emptying a list there empties
 * it for all holders.
 */
using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// Shows the units that the cards of one hand would summon: under the pointer while a card is dragged, and where it was dropped until the
/// battle plays the card.
/// </summary>
public sealed class GamePreviewManager : Component
{
    private const int FramesToLand = 2;

    public Transform? dropGrid;
    public SceneObject? useCostEffect;

    /// <summary>
    /// Preview units by the slot of their card. They are kept until the battle plays the card, or <see cref="LoadPreview"/> makes new ones.
    /// </summary>
    private readonly Dictionary<int, List<PreviewObject>> previewCacheTable = [];
    /// <summary>
    /// Cards that were dropped and not yet played. A subset of the slots' figures, held only so
    /// that they can be hidden without touching the cache.
    /// </summary>
    private readonly Dictionary<int, List<PreviewObject>> waitPreviewUnitList = [];
    private List<PreviewObject> selectPreviewUnitList = [];
    private List<PreviewObject> reserveUnitList = [];

    /// <summary>A parent for each slot, because several dropped cards can wait for their units at the same time.</summary>
    private readonly Dictionary<int, Transform> waitUnitRoot = [];

    private Transform? selectPreviewUnitRoot;
    private Transform? reserveUnitRoot;
    private UnitPreviewHud? costPanel;
    private string useCostEffect_ObjectPoolPath = "";
    private long userID;
    private Routine? hideRoutine;
    /// <summary>
    /// Slot whose figures hideRoutine is hiding, or -1 when no routine is tracked.
    /// </summary>
    private int hideRoutineSlot = -1;

    /// <summary>
    /// True from a successful CreatePreviewObj until the figures are removed or handed over by a
    /// drop. While it is true, the selected figures belong to the drag, and RemovePreviewObj may
    /// return them.
    /// </summary>
    public bool isCreatePreviewUnit { get; private set; }

    /// <summary>The panel that shows the cost of the dragged card.</summary>
    public SceneObject? selectPreviewUnitHudObj { get; private set; }

    private static GameMain Match => MainSystem.GameMain;

    public void Init(long userId)
    {
        userID = userId;
        SceneGame? scene = SceneGame.Instance;
        // Roots and panel are made once and reused by later calls until Reset destroys them.
        // Without a scene they stay missing, and CreatePreviewObj then does nothing.
        if (!selectPreviewUnitRoot.IsAlive() && scene != null)
        {
            selectPreviewUnitRoot = scene.CreateGameObject($"PreviewRoot_{userId}");
            reserveUnitRoot = scene.CreateGameObject($"ReserveRoot_{userId}");
            MakeCostPanel(userId);
        }
        dropGrid = dropGrid.OrNone() ?? scene?.dropGrid.OrNone();
        if (dropGrid.OrNone() is { } marker)
        {
            marker.Obj.SetActive(true);
            marker.SetParent(selectPreviewUnitRoot.OrNone(), keepPlace: false);
            marker.LocalPosition = Vec3.Zero;
            // The marker stays active and is hidden by a scale of zero. LoadPreview gives it a
            // size and RemovePreviewObj shrinks it again.
            marker.LocalScale = Vec3.Zero;
        }
        if (DB.Instance.ConfigData.IS_SHOW_USE_COST == 1)
        {
            useCostEffect = useCostEffect.OrNone() ?? scene?.useCostEffect.OrNone();
            if (
                useCostEffect != null
                && useCostEffect_ObjectPoolPath == ""
                && GameObjectPool.Push(PoolType.Fx, useCostEffect, false) is { } pooled
            )
            {
                useCostEffect_ObjectPoolPath = pooled.originPath;
                GameObjectPool.Return(pooled.gameObject);
            }
        }
        isCreatePreviewUnit = false;
        EndHideRoutine();
    }

    /// <summary>
    /// Figures go back to the pool before their roots are destroyed, because destroying a parent
    /// would take the figures below it along. Init has to run again before the next preview.
    /// </summary>
    public void Reset()
    {
        RemovePreviewObj();
        ReserveObj_Hide();
        EndHideRoutine();
        if (dropGrid.OrNone() is { } marker)
        {
            // Init put the marker below the selection root. It has to leave before that root is
            // destroyed, or it would be destroyed too.
            marker.SetParent(null, keepPlace: false);
            marker.LocalScale = Vec3.Zero;
        }
        // Walks a copy of the keys, since each call removes an entry from the table.
        foreach (int slot in new List<int>(previewCacheTable.Keys))
            RemovePreviewObjectList(slot, true);
        waitPreviewUnitList.Clear();
        foreach (Transform root in waitUnitRoot.Values)
            Engine.DestroyNow(root);
        waitUnitRoot.Clear();
        Engine.DestroyNow(selectPreviewUnitRoot);
        Engine.DestroyNow(reserveUnitRoot);
        Engine.DestroyNow(selectPreviewUnitHudObj);
        selectPreviewUnitRoot = reserveUnitRoot = null;
        selectPreviewUnitHudObj = null;
        costPanel = null;
        // `Init` registers the template again
        useCostEffect_ObjectPoolPath = "";
    }

    /// <param name="force">Creates the preview units again, even if they exist.</param>
    public void CreatePreviewObj(bool force, GameCard? card, CardProperty? cardProp, UnitProperty? unitProp)
    {
        // While a preview is shown, a further call does nothing, even with force. The current one
        // has to be removed or dropped first.
        if (isCreatePreviewUnit || card == null || card.CardLock || !selectPreviewUnitRoot.IsAlive())
            return;
        isCreatePreviewUnit = true;
        if (costPanel.IsAlive())
        {
            costPanel.Show(true);
            costPanel.Init(selectPreviewUnitRoot, card.UserId, card.inGameCardData, cardProp, unitProp);
        }
        else
        {
            Debug.LogError("[E] GamePreviewManager.CreatePreviewObj selectPreviewUnitHudComponent is null");
        }
        // Null means that the card has no battle data or its user isn't found. The flag and the
        // panel set above are then taken back, so that the next call can try again.
        if (LoadPreview(card, force) is { } loaded)
        {
            selectPreviewUnitList = loaded;
            return;
        }
        isCreatePreviewUnit = false;
        costPanel.OrNone()?.Show(false);
    }

    public void SetPostion(Vec3 position)
    {
        if (selectPreviewUnitRoot.IsAlive())
            selectPreviewUnitRoot.Position = position;
    }

    public Vec3 GetSelectPostion() => selectPreviewUnitRoot.OrNone()?.Position ?? Vec3.Zero;

    public Vec3 GetReservePostion() => reserveUnitRoot.OrNone()?.Position ?? Vec3.Zero;

    /// <summary>
    /// Returns the figures to the pool but leaves their list in the cache, so dragging the same
    /// card again borrows objects for it instead of building a new list.
    /// </summary>
    public void RemovePreviewObj()
    {
        if (isCreatePreviewUnit)
        {
            isCreatePreviewUnit = false;
            foreach (PreviewObject preview in selectPreviewUnitList)
                preview.ReturnObject();
            costPanel.OrNone()?.Show(false);
        }
        if (dropGrid.IsAlive())
            dropGrid.LocalScale = Vec3.Zero;
    }

    /// <summary>Leaves the preview units at this position until the player has enough mana for the card.</summary>
    public void CreateReserveObj(GameCard card, Vec3 position)
    {
        if (!isCreatePreviewUnit || TakeSelected(card) is not { } figures)
            return;
        // Replaces the list without hiding an earlier reservation, so that one has to be hidden or
        // passed to ReserveObj_Wait before.
        reserveUnitList = figures;
        Place(figures, reserveUnitRoot, position);
    }

    public void ReserveObj_Hide()
    {
        foreach (PreviewObject preview in reserveUnitList)
        {
            preview.Hide();
            preview.ReturnObject();
        }
        // A new list instead of Clear, because the old one is also the cached list of its slot.
        // Clearing it would leave the card with an empty preview at the next drag.
        reserveUnitList = [];
    }

    /// <summary>Leaves the preview units where the card was dropped, until the battle plays the card.</summary>
    public void CopyWaitPreviewObj(GameCard card, Vec3 position)
    {
        if (isCreatePreviewUnit && TakeSelected(card) is { } figures)
            LetWait(card, figures, position);
        // Runs even when no figures were shown, so the cost appears for each drop that reaches
        // this method.
        ShowUseCost(card, position);
    }

    /// <summary>
    /// Called when the player has enough mana for the reserved card. Its preview units now stay until the battle plays the card, and
    /// another card can be reserved.
    /// </summary>
    public void ReserveObj_Wait(GameCard card, Vec3 position)
    {
        // The same list object now waits under the card's slot. The reservation gets a fresh one
        // below, so a later ReserveObj_Hide can't hide figures that are waiting.
        LetWait(card, reserveUnitList, position);
        reserveUnitList = [];
        ShowUseCost(card, position);
    }

    /// <summary>
    /// Shows nothing when the setting is off, when the cost is 0 or below, or when Init registered
    /// no effect.
    /// </summary>
    public void ShowUseCost(GameCard card, Vec3 position)
    {
        if (
            DB.Instance.ConfigData.IS_SHOW_USE_COST != 1
            || card.Cost <= 0
            || useCostEffect_ObjectPoolPath == ""
            || GameObjectPool.Borrow(PoolType.Fx, useCostEffect_ObjectPoolPath, useCostEffect, false) is not { } shown
        )
            return;
        shown.Transform.Position = position;
        if (shown.Below<Trellis.UILabel>(true) is { } label)
            label.text = card.Cost.ToString(System.Globalization.CultureInfo.InvariantCulture);
        shown.SetActive(true);
    }

    /// <summary>
    /// Ends the waiting only. The figures stay cached for their slot, and the slot's root stays for
    /// the next drop. An unknown slot is ignored.
    /// </summary>
    public void WaitObj_Hide(int slotUniqueId)
    {
        if (!waitPreviewUnitList.Remove(slotUniqueId, out List<PreviewObject>? figures))
            return;
        foreach (PreviewObject preview in figures)
        {
            preview.Hide();
            preview.ReturnObject();
        }
    }

    /// <summary>
    /// Hides the preview units of all dropped cards except the reserved one. Called at the end of the battle, when no more units appear.
    /// </summary>
    public void WaitObj_HideAll()
    {
        // Reserved figures are not in this table until ReserveObj_Wait adds them, which is why
        // they stay visible. The keys are copied because WaitObj_Hide removes entries.
        foreach (int slot in new List<int>(waitPreviewUnitList.Keys))
            WaitObj_Hide(slot);
    }

    public void Show_HUD_AREA(bool isVisible)
    {
        if (costPanel.IsAlive())
            costPanel.Show(isVisible);
        else
            Debug.LogError("[E] GamePreviewManager.Show_HUD_AREA selectPreviewUnitHudComponent is null");
    }

    public void Refresh_HUD_AREA()
    {
        if (costPanel.IsAlive())
            costPanel.Refresh();
        else
            Debug.LogError("[E] GamePreviewManager.Refresh_HUD_AREA selectPreviewUnitHudComponent is null");
    }

    /// <summary>
    /// Called when the battle runs the command that summons the units. Hides their preview units one after another, with the delay of the
    /// card's formation. In battles on a server, those of other players are hidden at once.
    /// </summary>
    public void OnCreatedPreviewUnit(GameUser user, GamePacket data)
    {
        // Lets go of an earlier routine without stopping it. That one goes on with its own slot
        // and its own copy of the figures, and EndHideRoutine acts only on the newest.
        hideRoutine = null;
        hideRoutineSlot = -1;
        // Without a server, each user's figures are hidden step by step; with one, only those of
        // the main user. An inactive object also takes the immediate way below.
        if ((!Match.IsMulti || user.UserId == Match.MainUserId) && Obj.Active)
        {
            hideRoutineSlot = data.int1;
            hideRoutine = RunRoutine(HideRoutine(user, data));
            return;
        }
        HideAll(data.int1);
        RemovePreviewObjectList(data.int1, true);
    }

    public List<PreviewObject>? GetPreviewObjectList(int slotUniqueId) => previewCacheTable.GetValueOrDefault(slotUniqueId);

    /// <summary>
    /// Forgets a slot completely, both cached and waiting. Returns false when the slot has no
    /// cached figures, and then changes nothing.
    /// </summary>
    public bool RemovePreviewObjectList(int slotUniqueId, bool returnToPool)
    {
        if (!previewCacheTable.Remove(slotUniqueId, out List<PreviewObject>? figures))
            return false;
        waitPreviewUnitList.Remove(slotUniqueId);
        if (returnToPool)
            foreach (PreviewObject preview in figures)
                preview.ReturnObject();
        // The selection or the reservation may still refer to this list. Once it is empty, their
        // loops find nothing and can't return the same figures to the pool a second time.
        figures.Clear();
        return true;
    }

    /// <summary>
    /// Finishes the hiding at once, since a routine cut off halfway would leave the remaining
    /// figures standing.
    /// </summary>
    protected override void HookDisabled() => EndHideRoutine();

    private void MakeCostPanel(long userId)
    {
        // Previews work without the panel: CreatePreviewObj logs an error and still shows the
        // figures.
        if (K.ResourceManager.Load<SceneObject>(K.Resources.GetPreviewUI("Cost")) is not { } template)
            return;
        SceneObject panel = Engine.Copy(template, HUDRoot.go?.Transform);
        panel.Name = $"PreviewUnitHud_{userId}";
        panel.SetLayerDeep(HUDRoot.go?.Layer ?? panel.Layer);
        panel.Transform.LocalPosition = Vec3.Zero;
        panel.Transform.LocalScale = Vec3.One;
        selectPreviewUnitHudObj = panel;
        costPanel = panel.Get<UnitPreviewHud>();
        costPanel?.Show(false);
    }

    /// <summary>
    /// Takes the figures of the slot from the cache or builds them, then borrows and shows their
    /// objects below the selection root. Callers must have checked that this root exists; the flag
    /// isCreatePreviewUnit is set only after that check.
    /// </summary>
    private List<PreviewObject>? LoadPreview(GameCard card, bool force)
    {
        Transform root = selectPreviewUnitRoot!;
        // Figures are attached while the root is at the origin, which matches formation positions
        // worked out around 0, 0. SetPostion or Place moves them afterwards.
        root.Position = Vec3.Zero;
        int slot = card.slotUniqueId;
        if (force)
            RemovePreviewObjectList(slot, true);
        if (GetPreviewObjectList(slot) is not { } figures)
        {
            // A failure is not cached, so the next call tries to build the figures again.
            if (card.inGameCardData is not { } data || CreatePreviewUnit(card.UserId, data) is not { } created)
                return null;
            figures = created;
            previewCacheTable.Add(slot, figures);
        }
        foreach (PreviewObject preview in figures)
        {
            preview.BorrowObject(root);
            preview.Show();
        }
        if (dropGrid.IsAlive() && card.CardProp is { } prop && prop.CARD_TYPE != enumCardType.SPELL)
        {
            // The marker is never smaller than 1. With a nodeSize of 0.5, a RADIUS of 4 gives 2,
            // while a RADIUS of 1 gives 0.5 and is raised to 1.
            float size = System.MathF.Max(prop.RADIUS * Match.NodeContainor_.nodeSize, 1);
            dropGrid.LocalScale = new Vec3(size, 0, size);
        }
        return figures;
    }

    private static List<PreviewObject>? CreatePreviewUnit(long userId, UnitCardData card)
    {
        if (Match.UserManager_.FindUser(userId) is not { } user)
            return null;
        // Heralds and cards without a formation row fall through to a single figure in the middle.
        FormationProperty? formation =
            card.CardType != enumCardType.HERALD && card.UpgradeProp is UpGradeProperty upgrade
                ? DB.Instance.FindFormationProperty(upgrade.FORMATION_ID)
                : null;
        List<PreviewObject> figures = [];
        if (formation == null)
        {
            int level = card.CardType == enumCardType.HERALD ? card.UpgradeProp?.LEVEL ?? 1 : 1;
            K.Vector3 middle = new(0, GameConfig.Instance.GroundY, 0);
            figures.Add(PreviewObject.CreatePreviewObject(user.Team, card.CardProp, card.UnitProp, middle, level, userId));
            return figures;
        }
        for (int i = 0; i < formation.FormationList.Count; i++)
        {
            // The formation decides which of the card's units stands at each place, so one card
            // can show different units.
            UnitProperty? unit = card.GetUnitPropertyWithIndex(formation.GetCreateUnitIndex(i));
            K.Vector3 position = formation.GetCreatePos(i, user.Team, 0, 0);
            figures.Add(PreviewObject.CreatePreviewObject(user.Team, card.CardProp, unit, position, 1, userId));
        }
        return figures;
    }

    /// <summary>
    /// Hands the figures over from the drag to a drop. The flag goes off first, so that a later
    /// RemovePreviewObj doesn't return figures that now stand elsewhere.
    /// </summary>
    private List<PreviewObject>? TakeSelected(GameCard card)
    {
        isCreatePreviewUnit = false;
        costPanel.OrNone()?.Show(false);
        return LoadPreview(card, false);
    }

    private void LetWait(GameCard card, List<PreviewObject> figures, Vec3 position)
    {
        int slot = card.slotUniqueId;
        // The root of a slot is created at its first drop and reused afterwards. If there is no
        // scene, root stays null: Place then leaves the figures where they are, but they are still
        // recorded below and can be hidden.
        if (!waitUnitRoot.TryGetValue(slot, out Transform? root) && SceneGame.Instance is { } scene)
        {
            root = scene.CreateGameObject($"WaitRoot_{userID}_{slot}");
            waitUnitRoot.Add(slot, root);
        }
        Place(figures, root, position);
        // Keeps an entry that already exists for the slot instead of throwing, as Add would.
        waitPreviewUnitList.TryAdd(slot, figures);
    }

    private static void Place(List<PreviewObject> figures, Transform? root, Vec3 position)
    {
        if (!root.IsAlive())
            return;
        foreach (PreviewObject preview in figures)
            preview.StandBelow(root);
        // The root moves last and carries all figures along, so they keep their places in the
        // formation.
        root.Position = position;
    }

    private IEnumerator HideRoutine(GameUser user, GamePacket data)
    {
        int slotUniqueId = data.int1;
        // Stays 0 for Heralds and when no formation is found. All figures then vanish in the same
        // frame.
        float delay = CardPlay.CardOf(data, user) is { CardType: not enumCardType.HERALD, UpgradeProp: UpGradeProperty upgrade }
            ? DB.Instance.FindFormationProperty(upgrade.FORMATION_ID)?.CREATE_DELAYTIME ?? 0
            : 0;
        // copy the list, because it can change during the pauses below
        PreviewObject[] figures = GetPreviewObjectList(slotUniqueId)?.ToArray() ?? [];
        // For most cards the next frame of the battle creates the first unit. The battle has 30 frames per second and the screen usually
        // 60, so that is two drawn frames later.
        for (int i = 0; i < FramesToLand; i++)
            yield return null;
        // The first figure goes without a pause. With three figures and a delay of 0.2, they
        // vanish at about 0, 0.2 and 0.4 seconds after the frames above.
        for (int i = 0; i < figures.Length; i++)
        {
            if (i > 0 && delay > 0)
                yield return Wait.Seconds(delay);
            figures[i].Hide();
        }
        RemovePreviewObjectList(slotUniqueId, true);
        yield return null;
    }

    /// <summary>
    /// Only hides. The callers then use RemovePreviewObjectList to return the figures and forget
    /// the slot; in the other order the list would already be gone.
    /// </summary>
    private void HideAll(int slotUniqueId)
    {
        foreach (PreviewObject preview in GetPreviewObjectList(slotUniqueId) ?? [])
            preview.Hide();
    }

    /// <summary>
    /// Does at once what is left of the tracked routine: stops it, hides its figures and frees the
    /// slot. Does nothing when no routine is tracked.
    /// </summary>
    private void EndHideRoutine()
    {
        if (hideRoutine != null)
        {
            EndRoutine(hideRoutine);
            HideAll(hideRoutineSlot);
            RemovePreviewObjectList(hideRoutineSlot, true);
        }
        hideRoutine = null;
        hideRoutineSlot = -1;
    }
}
