using RuneClash.Battle;

namespace RuneClash.Lobby;

public sealed class GUIWindow_CharPreviewSimulatorPopup() : PopupShell("ui/popup/PopupCharPreviewSimulator")
{
    /// <summary>The player can open another preview on a page that covers this window.</summary>
    public override bool Stackable_ => true;
}

/// <summary>Shows what a card does, in a small battle with the real rules.</summary>
public sealed class CharPreviewSimulatorPopup : GUIWindowBase
{
    public CharPreviewSimulatorUI? previewSimulatorUI;
    public UILabel? cardNameLabel;

    // Can correct the positions of the units' bars in the preview picture. The defaults change nothing.
    public float retouchHudPosMaxX;
    public float retouchPosY_Add;
    public float retouchPosY_Multi;
    public float retouchPosY_Pow = 1;

    public CharPreviewSimulatorUI? GetPreviewSimulatorUI() => previewSimulatorUI.OrNone();

    public void Init(int cardId)
    {
        MainSystem.AddFrameDropFlag(MainSystem.enumFrameDropFlag.CardPreview, true);
        // The bars above the units need this to follow them in the preview picture.
        UIFollowTarget.Stage = () =>
            BTPreviewSimulator.Instance is { } stage && previewSimulatorUI?.previewTexture is { } picture
                ? new(
                    stage.camera,
                    stage.uiCamera,
                    picture.Transform,
                    Share: new Vec2(picture.width, picture.height) / MainSystem.GUIMgr.GetRealScreenSize(),
                    retouchHudPosMaxX,
                    retouchPosY_Add,
                    retouchPosY_Multi,
                    retouchPosY_Pow
                )
                : null;
        CardProperty? card = DB.Instance.FindCardProperty(cardId);
        cardNameLabel.Write(card?.GetCARD_NAME() ?? "");
        previewSimulatorUI.OrNone()?.Init(card, true, true);
    }

    public bool IsCanClose() => previewSimulatorUI.OrNone()?.IsCanClose() != false;

    [TrellisEventHandler]
    public void CloseBtnClick() => onBack();

    public override bool onBack()
    {
        if (IsCanClose())
            CloseWindow(true);
        return false;
    }

    /// <summary>Begins the preview again if another one has replaced it. There is only one stage for both.</summary>
    public override void onVisible()
    {
        base.onVisible();
        if (previewSimulatorUI is not { IsReplaced: true, CardID: int card })
            return;
        previewSimulatorUI.OnClose(false);
        Init(card);
    }

    public override void onClose()
    {
        MainSystem.RemoveFrameDropFlag(MainSystem.enumFrameDropFlag.CardPreview);
        previewSimulatorUI.OrNone()?.OnClose(false);
        base.onClose();
    }
}
