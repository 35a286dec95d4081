using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_EmoticonUI : GUIWindow
{
    public GUIWindow_EmoticonUI() => m_PrefabPath = "ui/Emoticon/EmoticonEditUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_deck");
}

/// <summary>
/// What the player says in battle: five emoticons lie at hand, and any other that he owns can take the place of one. He changes his
/// own copy of the row; it goes to the server when he leaves.
/// </summary>
public sealed class GUIEmoticonUI : GUIWindowBase
{
    private const float Flight = 0.28f;

    public UILabel? Label_EmoticonCount;

    /// <summary>The bubbles, in their order in battle.</summary>
    public OutGameEmoticonSlot[] m_DeckSlots = [];

    public UIReuseScrollView? m_ScrollView;

    /// <summary>In front of everything: where emoticons are carried.</summary>
    public Transform? dragRoot;

    private List<OutGameEmoticonData> row = [];
    private List<OutGameEmoticonData> others = [];
    private OutGameEmoticonSlot? held;
    private OutGameEmoticonSlot? hovered;

    /// <summary>Its slot may show another one meanwhile: the wheel turns the list under a full hand, too.</summary>
    private OutGameEmoticonData? inHand;

    private static UserData User => MainSystem.userData;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        RefreshData(GUIScrollViewScrollType.Top);
        GoodsBar.Show(this);
    }

    /// <summary>What the player changed stays changed while he looks at an offer.</summary>
    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        if (!CheckModifyEmoticons())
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

    /// <summary>Whoever takes up a friend's invitation leaves without the way out, and talks in that battle already.</summary>
    public override void onClose()
    {
        if (CheckModifyEmoticons())
            Server.Refresh<EmoticonChangeResponse>(Change(), static _ => { });
        row = [];
        held = hovered = null;
        MainSystem.SetShowTopbar(false);
        User.RefreshMainUIBadge();
        base.onClose();
    }

    public override bool onBack()
    {
        OnExit();
        return false;
    }

    /// <summary>Whoever has changed nothing leaves at once.</summary>
    [TrellisEventHandler]
    public void OnExit()
    {
        if (CheckModifyEmoticons())
            Server.Ask<EmoticonChangeResponse>(Change(), _ => CloseWindow(true), () => RefreshData(GUIScrollViewScrollType.Stay));
        else
            CloseWindow(true);
    }

    /// <summary>Keeps the row while the player goes elsewhere.</summary>
    public void OnForceSave()
    {
        if (CheckModifyEmoticons())
            Server.Ask<EmoticonChangeResponse>(Change(), null, Server.Stay);
    }

    public bool CheckModifyEmoticons() =>
        User.GetEquipedEmoticons().Zip(row).Any(static pair => pair.First.emoticonId != pair.Second.EmoticonId);

    /// <summary>The player takes one up.</summary>
    /// <returns>Whether he may.</returns>
    public bool SelectEmoticon(OutGameEmoticonSlot slot)
    {
        if (held.IsAlive())
            return false;
        (held, inHand) = (slot, slot.Data);
        return true;
    }

    /// <summary>The bubble over which he holds it.</summary>
    public void Hover(OutGameEmoticonSlot? slot)
    {
        if (slot == hovered)
            return;
        hovered = slot;
        if (slot is { Data.IsEquiped: true })
            Motion.Jump(slot.Obj, 1.06f);
    }

    /// <summary>He lets it go. Over a bubble, the two change places; else it goes home.</summary>
    public void SetSwitchTarget(OutGameEmoticonSlot? target)
    {
        OutGameEmoticonSlot? slot = held.OrNone();
        held = hovered = null;
        if (slot == null || inHand is not { } coming)
            return;
        slot.Show(true);
        if (
            target is not { DeckIndex: > 0, Data: { } leaving }
            || row.IndexOf(leaving) is var place && place < 0
            || others.IndexOf(coming) is var home && home < 0
        )
            return;
        (coming.OwnState, coming.Index, leaving.OwnState, leaving.Index) = (
            EmoticonDataState.Equiped,
            leaving.Index,
            EmoticonDataState.Own,
            0
        );
        (row[place], others[home]) = (coming, leaving);
        RefreshList();
        AudioManager.PlayEtc2D(EnumSoundData.card_shift);
        Motion.Jump(target.Obj, 1.1f);
        if (
            m_ScrollView!
                .mList.Select(static item => item.Target?.Get<OutGameEmoticonSlot>())
                .FirstOrDefault(other => other?.Data == leaving) is
            { } left
        )
            Fly(left, target.Transform.Position);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            ShopManager.Instance.BuyPacketSucc += RefreshByPurchased;
        else
            ShopManager.Instance.BuyPacketSucc -= RefreshByPurchased;
    }

    private EmoticonChangeRequest Change() => new([.. row.Select(static data => data.EmoticonId)]);

    private void RefreshData(GUIScrollViewScrollType scroll)
    {
        int running = User.lumenPassGroupId;
        row =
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
            if (data.Table != null && data.PassGroup <= running && !row.Concat(others).Any(known => known.EmoticonId == data.EmoticonId))
                others.Add(data);
        }
    }

    private void RefreshList(GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Stay)
    {
        others = [.. others.OrderByDescending(static data => data.OwnState).ThenBy(static data => data.SortId)];
        for (int i = 0; i < m_DeckSlots.Length; i++)
            m_DeckSlots[i].SetInfo(this, row.Find(data => data.Index == i + 1), i + 1);
        m_ScrollView.OrNone()?.Init(others.Count, ChangeScroll, null, scroll);
        Label_EmoticonCount.Say("TXT_EMT_SCENES_COUNT", row.Count + others.Count(static data => data.IsOwned), row.Count + others.Count);
    }

    private void ChangeScroll(UIListItem item, int index) =>
        item.Target?.Get<OutGameEmoticonSlot>()?.SetInfo(this, index < others.Count ? others[index] : null, -1);

    private void RefreshByPurchased()
    {
        foreach (OutGameEmoticonData data in others)
            if (!data.IsOwned && User.GetAllEmoticon().Exists(own => own.emoticonId == data.EmoticonId && own.state != 0))
                data.OwnState = EmoticonDataState.Own;
        RefreshList();
    }

    /// <summary>Whoever gave way is seen to go to his new place.</summary>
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
            // he may have taken it up again
            if (home.IsAlive() && home != held)
                home.Show(home.Data?.Table != null);
        });
    }
}
