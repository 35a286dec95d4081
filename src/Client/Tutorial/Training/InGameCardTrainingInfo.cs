using K.Logic.BT;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

public sealed class GUIWindow_CardTrainingInfo : PopupShell
{
    public GUIWindow_CardTrainingInfo()
        : base("ui/Ingame_Training") => m_OutsideClose = false;
}

/// <summary>Shows the goals before a training or a challenge, and the result after it.</summary>
public sealed class InGameCardTrainingInfo : GUIWindowBase
{
    public SceneObject? startToggle;
    public SceneObject? successToggle;
    public SceneObject? failToggle;

    // Pictures of the card, one for each page.
    public SceneObject? startCardParent;
    public SceneObject? successCardParent;
    public SceneObject? failCardParent;

    public UILabel? startNameLabel;
    public UILabel? startTitleLabel;
    public UILabel? startDescLabel;
    public UILabel? successDescLabel;
    public UILabel? failDescLabel;

    /// <summary>Bright when they are won.</summary>
    public UISprite[] stars = [];

    private static readonly Color MissedStarColor = new(0.25f, 0.22f, 0.2f, 0.45f);

    private Action? exitAction;
    private Action? againAction;

    public enum Page
    {
        Start = 1,
        Success = 2,
        Fail = 3,
    }

    /// <param name="won">Number of stars that the player has won.</param>
    /// <param name="exit">Called when the player leaves the page with the result.</param>
    /// <param name="again">Called when the player wants to try again.</param>
    /// <param name="reason">Key of a text that tells why he has failed. null = the hint for this training.</param>
    public static void Open(TrainingData row, Page page, int won, Action? exit, Action? again = null, string? reason = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_CardTrainingInfo>(window =>
        {
            if (window.GetUI<InGameCardTrainingInfo>() is not { } view)
                return;
            view.exitAction = exit;
            view.againAction = again;
            view.Refresh(row, page, won, reason);
        });

    [TrellisEventHandler]
    public void OnClickStart()
    {
        CloseWindow(true);
        Lessons.Tell(BT_TriggerUITypes.UI_Close_InGame_CardInfo);
    }

    /// <summary>On the page with the goals, the back key leaves the training. On the others it works like the exit button.</summary>
    public override bool onBack()
    {
        if (startToggle is { OwnActive: true })
        {
            CloseWindow(true);
            TrainingStage.Current?.Leave();
        }
        else
        {
            OnExitClick();
        }
        return false;
    }

    [TrellisEventHandler]
    public void OnExitClick() => Answer(exitAction);

    [TrellisEventHandler]
    public void OnAgainClick() => Answer(againAction);

    /// <summary>Closes the window and calls the action. A second click has no effect.</summary>
    private void Answer(Action? then)
    {
        exitAction = againAction = null;
        CloseWindow(true);
        then?.Invoke();
    }

    private void Refresh(TrainingData row, Page page, int won, string? reason)
    {
        startToggle.Show(page == Page.Start);
        successToggle.Show(page == Page.Success);
        failToggle.Show(page == Page.Fail);
        CardProperty? card = DB.Instance.FindCardProperty(row.CARD_ID);
        SceneObject? picture = page switch
        {
            Page.Start => startCardParent,
            Page.Success => successCardParent,
            _ => failCardParent,
        };
        if (picture.IsAlive())
            CardPicture.Show(picture, card);
        startNameLabel.Write(card?.GetCARD_NAME() ?? "");
        startTitleLabel.Say(row.TRAINING_START_TITLE);
        startDescLabel.Say(row.TRAINING_START_DESC);
        successDescLabel.Say(row.TRAINING_SUCCESS_END_DESC);
        failDescLabel.Say(reason ?? row.TRAINING_FAIL_END_DESC);
        for (int i = 0; i < stars.Length; i++)
            stars[i].color = i < won ? Color.White : MissedStarColor;
    }
}
