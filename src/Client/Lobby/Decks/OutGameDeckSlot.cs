using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The tab of a deck, with the face of its Herald. The deck may be locked, or unlocked but not created yet.</summary>
public sealed class OutGameDeckSlot : Component
{
    private static readonly ContentPrefsKey[] FirstOpen =
    [
        ContentPrefsKey.None,
        ContentPrefsKey.DECK_SLOT_FIRST_OPEN_SLOT_2,
        ContentPrefsKey.DECK_SLOT_FIRST_OPEN_SLOT_3,
        ContentPrefsKey.DECK_SLOT_FIRST_OPEN_SLOT_4,
        ContentPrefsKey.DECK_SLOT_FIRST_OPEN_SLOT_5,
    ];

    public UISprite? hrIcon;
    public UILabel? deckName_On;
    public UILabel? deckName_Off;

    /// <summary>Shown for the selected deck. `Btn_Off` is shown for all others, and `Btn_Disable` is the padlock of a locked one.</summary>
    public SceneObject? Btn_On;
    public SceneObject? Btn_Off;
    public SceneObject? Btn_Disable;

    /// <summary>Invites the player to create a deck that is unlocked.</summary>
    public SceneObject? Obj_OpenLoopFx;

    /// <summary>
    /// Shows that the player can upgrade a card of the deck. Hidden for the selected deck, because its cards show this themselves.
    /// </summary>
    public SceneObject? Obj_Rise;

    /// <summary>Played once, after the deck was unlocked.</summary>
    public ClipPlayer? Ani_FirstOpen;

    private DeckEditorUI? editor;
    private int index;
    private bool isOpen;
    private bool isEmpty;

    public void Refresh(DeckEditorUI editor, int index, SimpleDeck? deck, int skinId)
    {
        (this.editor, this.index) = (editor, index);
        isEmpty = deck is not { hrId: > 0 };
        isOpen = !isEmpty || K.Utils.ContentLock.IsOpenByDeckSlot(index);
        bool isSelect = !isEmpty && index == editor.CurrentDeckIndex;
        Btn_On.Show(isSelect);
        Btn_Off.Show(!isSelect);
        Btn_Disable.Show(!isOpen);
        Obj_OpenLoopFx.Show(isOpen && isEmpty);
        Obj_Rise.Show(!isSelect && MainSystem.userData.CanRaise(deck));
        hrIcon.Show(!isEmpty);
        if (!isEmpty)
            Pictures.ShowHerald(hrIcon, deck!.hrId, skinId);
        deckName_On.Say("TXT_DECK_NUMBER", index + 1);
        deckName_Off.Say("TXT_DECK_NUMBER", index + 1);
        if (isOpen && isEmpty && index < FirstOpen.Length && !MainSystem.userData.GetContentPref(FirstOpen[index], false))
        {
            Ani_FirstOpen.PlayAnimation();
            MainSystem.userData.SetContentPref(FirstOpen[index], true);
        }
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (!isOpen)
            TellLocked(index);
        else if (isEmpty)
            editor.OrNone()?.MakeDeck(index);
        else
            editor.OrNone()?.OnSelectDeck(index);
    }

    /// <summary>Tells the player which Herald unlocks this deck.</summary>
    internal static void TellLocked(int index) =>
        MainSystem.ShowCenterToast(
            StringTable.GetFormat(
                "DECK_SLOT_LOCKED",
                DB_OutGame.Instance.FindContentLockPropertyByType(K.Logic.eContentLockType.DeckSlot2 + index - 1) is { } row
                && DB.Instance.FindCardProperty(row.HR_ID) is { } herald
                    ? herald.GetCARD_NAME()
                    : ""
            )
        );
}
