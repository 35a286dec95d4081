using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The tab of one deck, with the face of its Herald. It may be locked, or open and still without a deck.</summary>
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

    /// <summary>Its looks, the last one a padlock, and what calls the player to make a deck here, or to raise a card of this one.</summary>
    public SceneObject? Btn_On;
    public SceneObject? Btn_Off;
    public SceneObject? Btn_Disable;
    public SceneObject? Obj_OpenLoopFx;
    public SceneObject? Obj_Rise;

    /// <summary>Seen once, when the place has opened.</summary>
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

    /// <summary>Each further place comes with a Herald.</summary>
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
