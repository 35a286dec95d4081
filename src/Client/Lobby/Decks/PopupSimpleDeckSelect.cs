using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSimpleDeckSelect() : PopupShell("ui/popup/PopupSimpleDeckSelect");

/// <summary>A small list of the player's decks. A click selects one for the next battles.</summary>
public sealed class PopupSimpleDeckSelect : GUIWindowBase
{
    /// <summary>The smallest number of decks that are shown, including locked ones.</summary>
    public int listMinLength = 5;

    public PopupSimpleDeckSelectSlot? template;
    public Grid? listGrid;

    private readonly List<PopupSimpleDeckSelectSlot> slotList = [];
    private Transform? target;

    private static UserData User => MainSystem.userData;

    public void Refresh(Transform? target)
    {
        this.target = target;
        Refresh();
    }

    public void Refresh()
    {
        int count = Math.Max(listMinLength, User.decks?.Length ?? 0);
        for (int i = 0; i < count; i++)
        {
            if (i == slotList.Count)
            {
                slotList.Add(UiTree.Add(listGrid!.Transform, template!.Obj).Get<PopupSimpleDeckSelectSlot>()!);
                slotList[i].OnSelect += RequestSaveDeck;
            }
            slotList[i].Obj.SetActive(true);
            slotList[i].Refresh(GetDeck(i), i);
        }
        for (int i = count; i < slotList.Count; i++)
            slotList[i].Obj.SetActive(false);
        listGrid.OrNone()?.Reposition();
        Place();
    }

    /// <summary>
    /// The deck in a slot. For an unlocked slot without a deck, this is the one that the game proposes. null for a locked slot.
    /// </summary>
    public static SimpleDeck? GetDeck(int index)
    {
        if (User.GetSimpleDeckByDeckNo(index) is { } deck)
            return deck;
        return K.Utils.ContentLock.IsOpenByDeckSlot(index) && DB.Instance.FindDeckDefaultPropertyBySlotId(index + 1) is { } row
            ? new SimpleDeck
            {
                deckNo = index,
                hrId = row.HR_ID,
                mapColor = (enumCardColor)row.MAP_COLOR,
                slots = [.. row.CARD_ID_LIST.Take(UserData.deckSlotMaxCount).Select(static id => new SimpleDeckSlot(id))],
            }
            : null;
    }

    /// <param name="deck">null if the player has clicked the current deck.</param>
    public void RequestSaveDeck(SimpleDeck? deck)
    {
        if (deck == null)
        {
            CloseWindow(true);
            return;
        }
        SaveDeckRequest request = new()
        {
            deckNo = deck.deckNo,
            hrId = deck.hrId,
            hrSkinId = deck.hrSkinId,
            slots = deck.slots,
            mapColor = (int)deck.mapColor,
        };
        Server.Ask<SaveDeckResponse>(
            request,
            reply =>
            {
                if (reply.deck is { } saved)
                {
                    User.CurrentDeckIndex = saved.deckNo;
                    User.SetDeckByDeckNo(saved.deckNo, saved);
                }
                MainUI.Shown?.LoadAndShowHRObject();
                // the window is gone if a battle has begun meanwhile
                if (!this.IsAlive())
                    return;
                Refresh();
                CloseWindow(true);
            },
            Server.Stay
        );
    }

    public override void onCreate()
    {
        base.onCreate();
        template.Show(false);
    }

    /// <summary>Updates the list after a page has covered it, because the player may have got a Herald with a deck there.</summary>
    public override void onEnable()
    {
        base.onEnable();
        if (target.IsAlive())
            Refresh();
    }

    public override void onClose()
    {
        target = null;
        base.onClose();
    }

    /// <summary>The widget that opened this window moves when the size of the screen changes.</summary>
    protected override void Follow(bool isOn)
    {
        if (isOn)
            Display.Resized += Place;
        else
            Display.Resized -= Place;
    }

    /// <summary>Places the window above the widget that opened it, but within the screen.</summary>
    private void Place()
    {
        if (!target.IsAlive())
            return;
        // measure the window in its own space, because its opening animation still scales it
        Box own = UiBounds.Of(Transform, Transform);
        Box below = UiBounds.Of(target);
        Vec2 half = MainSystem.GUIMgr.GetRealScreenSize() / 2;
        float centered = (below.Min.X + below.Max.X - own.Min.X - own.Max.X) / 2;
        float above = below.Max.Y - own.Min.Y;
        float x = float.Clamp(centered, -half.X - own.Min.X, half.X - own.Max.X);
        float y = float.Clamp(above, -half.Y - own.Min.Y, half.Y - own.Max.Y);
        Transform.Position = new(x, y, Transform.Position.Z);
    }
}
