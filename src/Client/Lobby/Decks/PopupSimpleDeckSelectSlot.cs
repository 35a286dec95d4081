/*
 * Draws one row of the deck list and reports clicks on it. `Refresh` stores the deck and works out
 * whether it is open and current, and `OnSelectClick` relies on that stored state, so the row must
 * be refreshed after either changes. Subscribers of `OnSelect` get the deck, or null if it is the
 * current one already.
 */
using System.Globalization;
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A deck in a list, with the face of its Herald.</summary>
public class PopupSimpleDeckSelectSlot : Component
{
    public SceneObject? defaultToggle;
    public SceneObject? lockToggle;
    public SceneObject? currentToggle;
    public GrayButtonController? defaultGrayCtrl;
    public UISprite[] faceSprite = [];
    public UILabel[] indexLabel = [];

    private SimpleDeck? deck;
    private int index;
    private bool isOpen;
    private bool isCurrent;

    public event Action<SimpleDeck?>? OnSelect;

    public void Refresh(SimpleDeck? deck, int index)
    {
        (this.deck, this.index) = (deck, index);
        CardPortraitProperty? portrait = deck == null ? null : DB_OutGame.Instance.FindCardPortrait(deck.hrId, deck.hrSkinId);
        foreach (UISprite face in faceSprite)
        {
            // Without a portrait the face is cleared, because a reused row would otherwise keep
            // the previous Herald.
            face.atlas = portrait == null ? null : MainSystem.AtlasManager.GetAtlas(portrait.REPLAY_ATLAS);
            face.spriteName = portrait?.REPLAY_PREFAB ?? "";
        }
        foreach (UILabel label in indexLabel)
            label.text = (index + 1).ToString(CultureInfo.InvariantCulture);
        // A row without a deck counts as locked, even if its slot is unlocked.
        isOpen = deck != null && K.Utils.ContentLock.IsOpenByDeckSlot(index);
        isCurrent = isOpen && index == MainSystem.userData.CurrentDeckIndex;
        lockToggle.Show(!isOpen);
        currentToggle.Show(isCurrent);
        defaultToggle.Show(!isCurrent);
        defaultGrayCtrl.OrNone()?.SetTrigger(!isOpen, false);
    }

    [TrellisEventHandler]
    public void OnSelectClick()
    {
        if (isOpen)
            OnSelect?.Invoke(isCurrent ? null : deck);
        else
            OutGameDeckSlot.TellLocked(index);
    }
}
