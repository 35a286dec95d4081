/*
 * Shows one card's mastery in one of two forms: portrait, name and grade frame, or grade icon and
 * grade name. Refresh remembers the card, and OnDetailClick hands it to PopupMastery. The root
 * stays hidden from creation until Refresh gets a card.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Shows the player's mastery of a Herald.</summary>
public class UIHrMastery : Component
{
    public SceneObject? rootToggle;
    public UISprite? faceSprite;
    public UISprite? frameSprite;
    public UISprite? expertSprite;
    public UILabel? nameLabel;
    public UILabel? expertLabel;

    public Card? CardData { get; private set; }

    public HRMasteryProperty? GetHRMasteryProperty() => CardData is { } card ? HrMasteryManager.GetCurGradeData(card.masteryPoint) : null;

    /// <param name="isFace">true = show the Herald in the frame of his grade. false = show only the grade.</param>
    public void Refresh(Card? card, bool isFace)
    {
        // Stored before the null check, so a null card also clears the old one; PopupMastery then
        // closes itself when opened from here.
        CardData = card;
        if (card == null)
            return;
        HRMasteryProperty? grade = GetHRMasteryProperty();
        // Left null in the grade-only form, which also empties the name below.
        CardPortraitProperty? portrait = isFace ? DB_OutGame.Instance.FindCardPortrait(card.cardBaseId, card.skinId) : null;
        Pictures.Show(faceSprite, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        nameLabel.Write(portrait != null ? StringTable.Get(portrait.HR_NAME) : "");
        // Only one of the frame and the icon gets an atlas, depending on isFace.
        Pictures.Show(frameSprite, isFace ? grade?.ATLAS : null, grade?.FRAME);
        Pictures.Show(expertSprite, isFace ? null : grade?.ATLAS, grade?.ICON);
        expertLabel.Write(isFace || grade == null ? "" : StringTable.Get(grade.NAME));
        rootToggle.Show(true);
    }

    [TrellisEventHandler]
    public void OnDetailClick() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMastery>(window => window.GetUI<PopupMastery>()?.Refresh(CardData));

    [TrellisEventHandler]
    public void OnChangeClick() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSimpleDeckSelect>(window => window.GetUI<PopupSimpleDeckSelect>()?.Refresh(Transform));

    protected override void HookCreated() => rootToggle.Show(false);
}
