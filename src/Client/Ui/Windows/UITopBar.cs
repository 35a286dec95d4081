using K.Utils;

namespace RuneClash.Ui;

/// <summary>Tells <see cref="UITopBar"/> how much gold and gems the player has, and opens the shop.</summary>
public interface IGoodsOfPlayer
{
    int CountOf(int itemCode);

    /// <summary>
    /// Opens the part of the shop that sells gems or gold, or a popup with such offers. If the shop is still locked, only says so.
    /// </summary>
    /// <param name="complete">Runs when the shop or popup closes.</param>
    void OpenShop(UITopBar.TopbarCategory category, UITopBar.TopbarOpenType openType, Action? complete);
}

/// <summary>
/// The bar with the player's gold and gems, which windows outside of battles share. Each window that shows it moves it to its own place and
/// depth.
/// </summary>
public class UITopBar : Component
{
    public enum TopbarCategory
    {
        None = -1,
        Gem,
        Gold,
    }

    public enum TopbarOpenType
    {
        /// <summary>The shop as a full-screen window.</summary>
        Shop,

        /// <summary>A popup with only gems or only gold.</summary>
        Popup,
    }

    /// <summary>The parts of the bar for gems or for gold.</summary>
    [Authored]
    public sealed class GoodsLink
    {
        public SceneObject? TopObject;
        public SceneObject? PlusObject;
        public SceneObject? ToolTip;
        public UISprite? Icon;
        public UILabel? Label;
        public UIButton? Button;

        internal Action? CompleteAct;
        internal Action? CustomAct;
        internal TopbarOpenType OpenType;
        internal bool IsEnable = true;
        internal bool IsTooltipActive;

        internal Terms Terms
        {
            get => new(IsEnable, OpenType, CompleteAct, CustomAct);
            set => (IsEnable, OpenType, CompleteAct, CustomAct) = value;
        }

        internal void Clear()
        {
            if (Button.IsAlive())
                Button.isEnabled = true;
            PlusObject.Show(true);
            ToolTip.Show(false);
            CompleteAct = null;
            CustomAct = null;
            OpenType = TopbarOpenType.Shop;
            IsEnable = true;
            IsTooltipActive = false;
        }
    }

    /// <summary>What a window has set for gems or for gold.</summary>
    internal readonly record struct Terms(bool IsEnable, TopbarOpenType OpenType, Action? CompleteAct, Action? CustomAct);

    /// <summary>State of the bar that is stored for a window; see <see cref="AddBinding"/>.</summary>
    private readonly record struct Place(int Depth, UIWidget? Anchor, bool UsesGem, bool UsesGold);

    /// <summary>State of the bar in a window that had it before.</summary>
    private sealed record FormerWindow(UIWidget Anchor, int Depth, bool IsSeen, Terms Gem, Terms Gold);

    /// <summary>Seconds in which the bar fades in.</summary>
    private const float FadeTime = 0.15f;

    /// <summary>
    /// If the bar changes to a window with a lower depth but stays at the same place, it keeps the higher depth for this number of seconds.
    /// Meanwhile the dark background of a closed popup fades out, which would otherwise cover the bar.
    /// </summary>
    private const float LoweringDelay = 0.25f;

    /// <summary>
    /// If the bar's places in two windows are less than this number of units apart, it changes between these windows without a fade.
    /// </summary>
    private const float SamePlace = 4;

    public Panel? panel;

    /// <summary>The object that moves to the anchor.</summary>
    public SceneObject? topbarObj;

    public GoodsLink? Gem;
    public GoodsLink? Gold;
    public Table? Obj_Table;
    public GrayButtonController? GrayCtrl;

    private readonly Dictionary<SceneObject, Place> bindings = [];

    /// <summary>Windows that had the bar before. The last one that is still visible gets it back.</summary>
    private readonly List<FormerWindow> former = [];

    private UIWidget? anchor;
    private int depth;

    /// <summary>Time at which the bar gets a lower depth.</summary>
    private double lowerAt;
    private SceneObject? lastClickObj;

    /// <summary>null until the lobby is opened for the first time.</summary>
    public static IGoodsOfPlayer? Goods { get; set; }

    public UIWidget? GetAnchorWidget => anchor.OrNone();

    /// <param name="panelDepth">The depth of the bar, just above that of the window.</param>
    /// <param name="parentWidget">The place of the bar. It follows this widget.</param>
    /// <param name="onlyActiveOn">Keeps the shown amounts, and what the plus buttons do.</param>
    public void Initialize(int panelDepth, UIWidget? parentWidget, bool useGem, bool useGold, bool onlyActiveOn)
    {
        if (Gem == null || Gold == null)
        {
            Debug.LogWarning("TopBar Fail to Initialize");
            return;
        }
        RememberWindow(parentWidget);
        bool isThere = IsAlreadyAt(parentWidget);
        Obj.SetActive(true);
        bool isOtherWindow = anchor != parentWidget;
        depth = panelDepth;
        lowerAt = isThere && isOtherWindow && anchor is not null ? Clock.Now + LoweringDelay : 0;
        TakeDepth();
        if (isOtherWindow && !isThere)
            FadeIn();
        anchor = parentWidget;
        Follow();
        if (!onlyActiveOn)
        {
            Gem.Clear();
            Gold.Clear();
        }
        (Gem.IsEnable, Gold.IsEnable) = (useGem, useGold);
        OnRefresh(!onlyActiveOn);
        CloseToolTip();
    }

    /// <param name="completeAct">Runs when the shop or popup closes that the plus button has opened.</param>
    /// <param name="customAct">Runs instead of opening the shop.</param>
    public void SetCategoryDetail(TopbarCategory category, TopbarOpenType openType, Action? completeAct = null, Action? customAct = null)
    {
        if (GetGoodsLink(category) is { } goods)
        {
            goods.OpenType = openType;
            goods.CompleteAct = completeAct;
            goods.CustomAct = customAct;
        }
    }

    public void SetDetail(GoodsLink goods, bool isEnable, Action? completeAct, Action? customAct)
    {
        goods.Clear();
        goods.IsEnable = isEnable;
        goods.CompleteAct = completeAct;
        goods.CustomAct = customAct;
    }

    public GoodsLink? GetGoodsLink(TopbarCategory category) =>
        category switch
        {
            TopbarCategory.Gold => Gold,
            TopbarCategory.Gem => Gem,
            _ => null,
        };

    /// <param name="refresh">Whether to update the amounts too.</param>
    public void OnRefresh(bool refresh = true)
    {
        Show(Gem, UserData.GemItemId, refresh);
        Show(Gold, UserData.GoldItemId, refresh);
        Obj_Table.OrNone()?.Reposition();
    }

    /// <summary>Shows another amount until the next refresh.</summary>
    public void SetGoodsTempValue(TopbarCategory category, int value) => Write(GetGoodsLink(category), value);

    public void SetShow(bool isActive) => Obj.SetActive(isActive);

    public bool IsVisible() => Obj.Active;

    public void SetGray(bool onGray) => GrayCtrl.OrNone()?.SetTrigger(onGray, true);

    /// <summary>Stores the current state of the bar for a window.</summary>
    public void AddBinding(SceneObject? obj)
    {
        if (obj.IsAlive())
            bindings[obj] = new(depth, anchor, IsSeen(Gem), IsSeen(Gold));
    }

    /// <summary>Restores the state that was stored for a window, except what the plus buttons do.</summary>
    public void Binding(SceneObject? obj)
    {
        if (obj is not null && bindings.TryGetValue(obj, out Place place) && place.Depth > 0)
            Initialize(place.Depth, place.Anchor, place.UsesGem, place.UsesGold, false);
    }

    public void RemoveBinding(SceneObject? obj)
    {
        if (obj is not null)
            bindings.Remove(obj);
    }

    public void AllRemoveBinding() => bindings.Clear();

    public void CloseToolTip()
    {
        HideToolTip(Gem);
        HideToolTip(Gold);
    }

    [TrellisEventHandler]
    public void OnClick_Gem(SceneObject obj) => TryOpenToolTip(TopbarCategory.Gem, obj);

    [TrellisEventHandler]
    public void OnClick_Gold(SceneObject obj) => TryOpenToolTip(TopbarCategory.Gold, obj);

    [TrellisEventHandler]
    public void OnClick_Gem_Plus() => OnExecute(TopbarCategory.Gem);

    [TrellisEventHandler]
    public void OnClick_Gold_Plus() => OnExecute(TopbarCategory.Gold);

    protected override void HookFrame()
    {
        if (anchor is not null && !IsShown(anchor))
            GiveBack();
        Follow();
        TakeDepth();
    }

    protected override void HookDisabled() => CloseToolTip();

    private static bool IsShown(UIWidget? place) =>
        place.IsAlive() && place.Obj.Active && place.Obj.Above<GUIWindow>() is not { IsLeaving: true };

    private static bool IsSeen(GoodsLink? goods) => goods is { IsEnable: true, TopObject.Active: true };

    private static void Show(GoodsLink? goods, int code, bool refresh)
    {
        if (goods == null)
            return;
        goods.TopObject.Show(goods.IsEnable);
        if (goods.IsEnable && refresh && Goods is { } player)
            Write(goods, player.CountOf(code));
    }

    private static void Write(GoodsLink? goods, int value) => goods?.Label.Write(StringTable.GetNumber("N0", value));

    private void RememberWindow(UIWidget? next)
    {
        former.RemoveAll(holder => holder.Anchor == next || !IsShown(holder.Anchor));
        if (anchor != next && IsShown(anchor))
            former.Add(new(anchor!, depth, Obj.OwnActive, Gem!.Terms, Gold!.Terms));
    }

    /// <summary>
    /// The window with the bar was closed or hidden. Gives the bar back to the last window that had it. Hides it if there is none, or if
    /// the bar was hidden there.
    /// </summary>
    private void GiveBack()
    {
        if (former.FindLast(static holder => IsShown(holder.Anchor)) is not { IsSeen: true } holder)
        {
            SetShow(false);
            return;
        }
        Initialize(holder.Depth, holder.Anchor, holder.Gem.IsEnable, holder.Gold.IsEnable, false);
        (Gem!.Terms, Gold!.Terms) = (holder.Gem, holder.Gold);
    }

    private void FadeIn()
    {
        AlphaTween fade = AlphaTween.Begin(Obj, FadeTime, 1);
        fade.from = 0;
        fade.ResetToBeginning();
    }

    /// <summary>Whether the bar is already visible at this place, so that it can change to the new window without a fade.</summary>
    private bool IsAlreadyAt(UIWidget? place) =>
        place.IsAlive()
        && topbarObj is { Active: true }
        && Vec3.Distance(topbarObj.Transform.Position, place.Transform.Position) < SamePlace;

    private void TakeDepth()
    {
        if (panel.IsAlive() && (depth > panel.depth || Clock.Now >= lowerAt))
            panel.depth = depth;
    }

    private void Follow()
    {
        if (anchor.IsAlive() && topbarObj.IsAlive() && topbarObj.Transform.Position != anchor.Transform.Position)
            topbarObj.Transform.Position = anchor.Transform.Position;
    }

    private void OnExecute(TopbarCategory category)
    {
        if (GetGoodsLink(category) is not { } goods)
            return;
        if (goods.CustomAct is { } instead)
            instead();
        else
            Goods?.OpenShop(category, goods.OpenType, goods.CompleteAct);
    }

    /// <summary>A second click on the same amount closes its tooltip.</summary>
    private void TryOpenToolTip(TopbarCategory category, SceneObject obj)
    {
        if (GetGoodsLink(category) is not { } goods)
            return;
        UICamera.ExpectDoubleClick();
        bool opens = !goods.IsTooltipActive;
        CloseToolTip();
        if (!opens)
            return;
        goods.IsTooltipActive = true;
        goods.ToolTip.Show(true);
        lastClickObj = obj;
        TrellisExtensions.AddClickDelegate(CheckClickSurface, true);
    }

    private void HideToolTip(GoodsLink? goods)
    {
        if (goods is not { IsTooltipActive: true })
            return;
        goods.IsTooltipActive = false;
        goods.ToolTip.Show(false);
        lastClickObj = null;
        TrellisExtensions.RemoveClickDelegate(CheckClickSurface, false, true);
    }

    private void CheckClickSurface(SceneObject? surface)
    {
        if (surface != lastClickObj)
            CloseToolTip();
    }
}
