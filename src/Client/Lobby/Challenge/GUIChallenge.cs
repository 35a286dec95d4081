/*
 * Switches one window between two pages, the list of challenges and the details of one of them.
 * `chosenTraining` holds the state: a click on a slot, the back key and the return from a battle
 * can change it, and `RefreshUI` then shows the matching page and fills only that one.
 * `RefreshCardTrainingData` has to run before `RefreshUI`, because the list page reads `trainings`
 * and doesn't load them itself. After a battle, the callback from `OnTraining` opens the window
 * anew, and `OnDirectTraingInfo` finds the same challenge by card and step.
 */
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Challenge : GUIWindow
{
    public GUIWindow_Challenge() => m_PrefabPath = "ui/Challenge/ChallengeUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>
/// Lists the challenges. A challenge is a training battle against the Herald with the id <see cref="TrainingData.CARD_ID"/>, in which the
/// player has to reach a goal. A click on a challenge shows its goal and its reward.
/// </summary>
public sealed class GUIChallenge : GUIWindowBase
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_List;
    public SceneObject? Obj_Info;
    public SceneObject? Obj_Rewarded;
    public UISprite? Spr_Icon;
    public UISprite? Spr_Property;
    public UISprite? Spr_RewardIcon;
    public UILabel? Label_Name;
    public UILabel? Label_Objective;
    public UILabel? Label_Failure;
    public UILabel? Label_RewardName;

    /// <summary>Shown when the list is empty.</summary>
    public SceneObject? empty;

    private readonly List<TrainingData> trainings = [];
    private TrainingData? chosenTraining;

    public bool IsListMode() => chosenTraining == null;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        RefreshCardTrainingData();
        RefreshUI();
    }

    public override void onClose()
    {
        base.onClose();
        // `onShow` doesn't reset the choice, so it is cleared here. Otherwise the window would
        // open next time with the old challenge instead of the list.
        chosenTraining = null;
    }

    public override bool onBack()
    {
        OnGoToList();
        // `OnGoToList` has done the whole step back, either to the list or out of the window, so
        // the result is false in both cases.
        return false;
    }

    public void OnSelectSlot(TrainingData data)
    {
        chosenTraining = data;
        RefreshUI();
    }

    public void OnGoToList()
    {
        if (IsListMode())
        {
            CloseWindow(true);
            return;
        }
        chosenTraining = null;
        RefreshUI();
    }

    /// <summary>Starts the challenge. This window opens again afterwards.</summary>
    [TrellisEventHandler]
    public void OnTraining()
    {
        // The callback below keeps `chosen` and doesn't read the field, because the field is null
        // once `onClose` has run.
        if (chosenTraining is not { } chosen)
            return;
        TrainingStage.Play(
            chosen,
            () =>
                MainSystem.GUIMgr.ShowUI<GUIWindow_Challenge>(window =>
                    window.GetUI<GUIChallenge>()?.OnDirectTraingInfo(chosen.CARD_ID, chosen.STEP)
                )
        );
    }

    /// <summary>
    /// Opens a challenge without a click on the list. If the list doesn't contain it, the window stays at the page that it shows.
    /// </summary>
    public void OnDirectTraingInfo(int cardId, int step)
    {
        RefreshCardTrainingData();
        chosenTraining = trainings.Find(row => row.CARD_ID == cardId && row.STEP == step) ?? chosenTraining;
        RefreshUI();
    }

    private void RefreshCardTrainingData()
    {
        trainings.Clear();
        foreach (K.HTTP.Card card in MainSystem.userData.trainingCards)
            if (IsOpen(card.cardBaseId) && DB.Instance.FindCardTrainingDataAtFirst(card.cardBaseId) is { } training)
                trainings.Add(training);
    }

    /// <summary>
    /// A Herald without a schedule row stays closed. A start less than 1 ahead of the server time
    /// already counts as reached: with a start of 100, he is closed at 99 and open at 100.
    /// </summary>
    private static bool IsOpen(int herald) =>
        DB_OutGame.Instance.FindHrSchedulerProp(herald) is { USEABLE: 1 } schedule
        && schedule.GetStartDate() - KServerTime.GetTime() < 1
        && MainSystem.userData.TopRankPoint >= schedule.RANK_POINT_CONDITION;

    private void RefreshUI()
    {
        Obj_List.Show(IsListMode());
        Obj_Info.Show(!IsListMode());
        if (chosenTraining is { } chosen)
            RefreshInfo(chosen);
        else
            RefreshList();
    }

    private void RefreshList()
    {
        empty.Show(trainings.Count == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                trainings.Count,
                (item, index) =>
                {
                    // Reads the list at the time of the call and not from a copy, so an index past
                    // the end of a list that has become shorter is skipped.
                    if (index < trainings.Count)
                        item.Target?.Get<GUIChallengeSlot>()?.SetInfo(trainings[index], OnSelectSlot);
                }
            );
    }

    private void RefreshInfo(TrainingData chosen)
    {
        CardProperty? card = DB.Instance.FindCardProperty(chosen.CARD_ID);
        if (card != null && DB_OutGame.Instance.FindCardPortrait(chosen.CARD_ID, 0) is { } portrait)
        {
            Pictures.Show(Spr_Icon, portrait.TRAINING_ATLAS, portrait.TRAINING_SPRITE);
            Pictures.ShowColor(Spr_Property, card.CARD_COLOR);
        }
        Label_Name.Write(card?.GetCARD_NAME() ?? "");
        Label_Objective.Say(chosen.TRAINING_GOAL_DESC);
        Label_Failure.Say(chosen.TRAINING_FAIL_DESC);
        // A `REWARD_VALUE` of 0 means that there is no reward: `prize` is null, the icon is hidden
        // and the name is empty. The same happens if no row is found for the reward.
        CommonProperty? prize = chosen.REWARD_VALUE == 0 ? null : CommonReward.FindCommonProperty(chosen.REWARD_TYPE, chosen.REWARD_VALUE);
        Spr_RewardIcon.Show(prize != null);
        Pictures.Show(Spr_RewardIcon, prize?.ATLAS, prize?.IMAGE);
        Label_RewardName.Write(
            prize == null ? "" : StringTable.GetFormat("TXT_CHALLENGE_REWARD", StringTable.Get(prize.NAME), chosen.REWARD_COUNT)
        );
        Obj_Rewarded.Show(chosen.REWARD_VALUE != 0 && CardTrainingManager.Instance.GetTrainingClear(chosen.CARD_ID, chosen.STEP));
    }
}
