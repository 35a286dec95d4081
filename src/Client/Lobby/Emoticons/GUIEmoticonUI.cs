using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_EmoticonUI : GUIWindow
{
    public GUIWindow_EmoticonUI() => m_PrefabPath = "ui/Emoticon/EmoticonEditUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_deck");
}

/// <summary>
/// The player chooses his emoticons for battles. Five are equipped, and he can replace each of them by another one that he owns. He changes
/// a copy, which is sent to the server when he leaves.
/// </summary>
public sealed class GUIEmoticonUI : GUIWindowBase
{
    private const float Flight = 0.28f;

    public UILabel? Label_EmoticonCount;

    /// <summary>The equipped emoticons, in their order in battle.</summary>
    public OutGameEmoticonSlot[] m_DeckSlots = [];

    public UIReuseScrollView? m_ScrollView;

    /// <summary>The parent of emoticons while they are dragged or fly to their slots. It is in front of the other emoticons.</summary>
    public Transform? dragRoot;

    private List<OutGameEmoticonData> equipped = [];
    private List<OutGameEmoticonData> others = [];
    private OutGameEmoticonSlot? held;
    private OutGameEmoticonSlot? hovered;

    /// <summary>
    /// The emoticon that is being dragged. `held` may show another one meanwhile: the mouse wheel can scroll the list, which then uses its
    /// slots for other emoticons.
    /// </summary>
    private OutGameEmoticonData? inHand;

    private static UserData User => MainSystem.userData;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        RefreshData(GUIScrollViewScrollType.Top);
        GoodsBar.Show(this);
    }

    /// <summary>Keeps the player's changes when he returns from an offer of the shop, and shows the emoticons that he has got there.</summary>
    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        if (CheckModifyEmoticons())
            RefreshByPurchased();
        else
            RefreshData(GUIScrollViewScrollType.Stay);
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        GoodsBar.Show(this);
    }

    public override void onInvisible()
    {
        base.onInvisible();
        MainSystem.SetShowTopbar(false);
    }

    /// <summary>
    /// Saves the changes if the window closes without `OnExit`. This happens when a battle begins, in which the player needs his emoticons.
    /// </summary>
    public override void onClose()
    {
        if (CheckModifyEmoticons())
            Server.Refresh<EmoticonChangeResponse>(Change(), static _ => { });
        equipped = [];
        held = hovered = null;
        MainSystem.SetShowTopbar(false);
        User.RefreshMainUIBadge();
        base.onClose();
    }

    /// <summary>The player can close the game without leaving this window.</summary>
    public override void onQuit()
    {
        if (!CheckModifyEmoticons())
            return;
        Server.Refresh<EmoticonChangeResponse>(Change(), static _ => { });
        MainSystem.HttpClient?.FinishAll();
    }

    public override bool onBack()
    {
        OnExit();
        return false;
    }

    /// <summary>Saves the changes, if there are any, and closes the window. If they can't be saved, it stays open.</summary>
    [TrellisEventHandler]
    public void OnExit()
    {
        if (CheckModifyEmoticons())
            Server.Ask<EmoticonChangeResponse>(Change(), _ => CloseWindow(true), Server.Stay);
        else
            CloseWindow(true);
    }

    /// <summary>Saves the changes before the player goes to another window.</summary>
    public void OnForceSave()
    {
        if (CheckModifyEmoticons())
            Server.Ask<EmoticonChangeResponse>(Change(), null, Server.Stay);
    }

    public bool CheckModifyEmoticons() =>
        User.GetEquipedEmoticons().Zip(equipped).Any(static pair => pair.First.emoticonId != pair.Second.EmoticonId);

    /// <summary>The player begins to drag an emoticon.</summary>
    /// <returns>false if he drags another one already.</returns>
    public bool SelectEmoticon(OutGameEmoticonSlot slot)
    {
        if (held.IsAlive())
            return false;
        (held, inHand) = (slot, slot.Data);
        return true;
    }

    /// <summary>Lets the equipped emoticon below the pointer jump.</summary>
    public void Hover(OutGameEmoticonSlot? slot)
    {
        if (slot == hovered)
            return;
        hovered = slot;
        if (slot is { Data.IsEquiped: true })
            Motion.Jump(slot.Obj, 1.06f);
    }

    /// <summary>
    /// Drops the dragged emoticon. If `target` is an equipped one, the two change places. Otherwise the dragged one returns to the list.
    /// </summary>
    public void SetSwitchTarget(OutGameEmoticonSlot? target)
    {
        OutGameEmoticonSlot? slot = held.OrNone();
        held = hovered = null;
        if (slot == null || inHand is not { } coming)
            return;
        slot.Show(true);
        if (target is not { DeckIndex: > 0, Data: { } leaving })
            return;
        int equippedIndex = equipped.IndexOf(leaving);
        int listIndex = others.IndexOf(coming);
        if (equippedIndex < 0 || listIndex < 0)
            return;
        coming.OwnState = EmoticonDataState.Equiped;
        coming.Index = leaving.Index;
        leaving.OwnState = EmoticonDataState.Own;
        leaving.Index = 0;
        equipped[equippedIndex] = coming;
        others[listIndex] = leaving;
        RefreshList();
        AudioManager.PlayEtc2D(EnumSoundData.card_shift);
        Motion.Jump(target.Obj, 1.1f);
        foreach (UIListItem item in m_ScrollView!.mList)
        {
            if (item.Target?.Get<OutGameEmoticonSlot>() is not { } newSlot || newSlot.Data != leaving)
                continue;
            Fly(newSlot, target.Transform.Position);
            break;
        }
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            ShopManager.Instance.BuyPacketSucc += RefreshByPurchased;
        else
            ShopManager.Instance.BuyPacketSucc -= RefreshByPurchased;
    }

    private EmoticonChangeRequest Change() => new([.. equipped.Select(static data => data.EmoticonId)]);

    private void RefreshData(GUIScrollViewScrollType scroll)
    {
        int running = User.lumenPassGroupId;
        equipped =
        [
            .. User.GetEquipedEmoticons()
                .Select(static own => new OutGameEmoticonData(own.emoticonId, own.index, EmoticonDataState.Equiped)),
        ];
        others =
        [
            .. User.GetOwnedUnEquipEmoticons().Select(static own => new OutGameEmoticonData(own.emoticonId, 0, EmoticonDataState.Own)),
        ];
        foreach (ShopDataBase product in ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.EMOTICON))
            if (product.rewardType == REWARD_TYPE.EMOTICON)
                Offer(new(product.rewardId, 0, EmoticonDataState.NotOwn, product as ShopData));
        foreach (Emoticon missed in User.GetPreviousLumenPassEmoticon(running))
            Offer(new(missed.emoticonId, 0, EmoticonDataState.NotOwn));
        RefreshList(scroll);

        void Offer(OutGameEmoticonData data)
        {
            if (
                data.Table != null
                && data.PassGroup <= running
                && !equipped.Concat(others).Any(known => known.EmoticonId == data.EmoticonId)
            )
                others.Add(data);
        }
    }

    private void RefreshList(GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Stay)
    {
        others = [.. others.OrderByDescending(static data => data.OwnState).ThenBy(static data => data.SortId)];
        for (int i = 0; i < m_DeckSlots.Length; i++)
            m_DeckSlots[i].SetInfo(this, equipped.Find(data => data.Index == i + 1), i + 1);
        m_ScrollView.OrNone()?.Init(others.Count, ChangeScroll, null, scroll);
        Label_EmoticonCount.Say(
            "TXT_EMT_SCENES_COUNT",
            equipped.Count + others.Count(static data => data.IsOwned),
            equipped.Count + others.Count
        );
    }

    private void ChangeScroll(UIListItem item, int index) =>
        item.Target?.Get<OutGameEmoticonSlot>()?.SetInfo(this, index < others.Count ? others[index] : null, -1);

    private void RefreshByPurchased()
    {
        foreach (OutGameEmoticonData data in others)
            if (
                !data.IsOwned
                && User.GetAllEmoticon().Exists(own => own.emoticonId == data.EmoticonId && own.state != (int)EmoticonDataState.NotOwn)
            )
                data.OwnState = EmoticonDataState.Own;
        RefreshList();
    }

    /// <summary>Lets the emoticon that was replaced fly to its place in the list.</summary>
    private void Fly(OutGameEmoticonSlot home, Vec3 from)
    {
        if (!dragRoot.IsAlive())
            return;
        SceneObject copy = Engine.Copy(home.Obj, dragRoot);
        copy.Transform.Position = from;
        copy.Get<BoxArea>()?.Enabled = false;
        copy.Get<OutGameEmoticonSlot>()!.Obj_IsOwned.Show(false);
        home.Show(false);
        Tweener way = PositionTween.Begin(copy, Flight, home.Transform.Position, true);
        way.ease = TweenEase.Out;
        way.onFinished.Add(() =>
        {
            Engine.Destroy(copy);
            // the player may already be dragging it again
            if (home.IsAlive() && home != held)
                home.Show(home.Data?.Table != null);
        });
    }
}
