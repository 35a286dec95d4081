using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// A player on the result screen for the mode <see cref="enumGameMode.SCORE"/>. The marks for his score appear one after the other.
/// </summary>
public sealed class InGameEndUserInfo_TowerDestroy : BaseInGameEndUserInfo
{
    // baseRoot shows the player's team. For the AI opponent in practice, trainingRoot shows the difficulty instead.
    public SceneObject? baseRoot;
    public SceneObject? trainingRoot;
    public UILabel? lb_hrName;
    public Table? table_difficulty;
    public UILabel? lb_difficulty;
    public List<UISprite> spr_stars = [];

    // the player's place in the ranking after a ranked match, and how it has changed
    public SceneObject? rankLabelObj;
    public UILabel? rankLabel;
    public SceneObject? rankUpSprite;
    public SceneObject? rankDownSprite;

    /// <summary>The object with index i is shown when the score is at least i.</summary>
    public SceneObject?[] scoreObj = [];

    public ClipPlayer?[] scoreAnimationComponent = [];
    public string scoreAniClipName = "Result_Spark";

    /// <summary>Mark for the opponent's main tower. It is larger than the others and appears last.</summary>
    public ClipPlayer? mainMark;

    /// <summary>Seconds between two marks.</summary>
    public float eachTime = 0.5f;

    public UILabel? scoreLabel;

    /// <summary>Picture of the Herald.</summary>
    public UISprite? hrFace;

    /// <summary>The towers and their background. <see cref="bareRoot"/> replaces it when the towers are hidden.</summary>
    public SceneObject? battleRoot;

    public SceneObject? bareRoot;

    /// <summary>What is left of the player's own towers.</summary>
    public TowerStand?[] towers = [];

    private int applyIndex;
    private int endIndex;
    private float playScoreTick;
    private bool isPlayScoreUpdate;
    private bool hasMain;

    /// <summary>The score that is shown after all marks have appeared.</summary>
    public int Score => hasMain ? endIndex + 1 : endIndex;

    public override void SetUserInfo(GameUser user, GAME_TYPE gameType)
    {
        base.SetUserInfo(user, gameType);
        rankLabelObj.Show(false);
        bool isPractice = user.GameMain_.IsTraining && trainingRoot.IsAlive() && !user.isBottomUser();
        baseRoot.Show(!isPractice);
        trainingRoot.Show(isPractice);
        if (isPractice)
        {
            enumDifficulty difficulty = user.GameMain_.UserAiPlayerInfoMgr_.GetAISetting().difficulty;
            int stars = InGameHrInfoUI.StarsOf(difficulty);
            lb_hrName.Write(nameLabel.OrNone()?.text ?? user.NickName);
            for (int i = 0; i < spr_stars.Count; i++)
                spr_stars[i].Show(i < stars);
            lb_difficulty.Say(difficulty.DifficultyToStringKey());
            table_difficulty.OrNone()?.Reposition();
        }
        PlaceName(isPractice || user.Player_.teamName != "");
        Pictures.ShowHerald(hrFace, user.Deck.HeraldCard?.CardBaseId ?? 0, user.Deck.HeraldSkilnID);
        foreach (TowerStand? tower in towers)
            tower.OrNone()?.Show(user);
        // The fall of the main tower decides the battle, so it also brings the points for all other towers. Otherwise the loser could have
        // the higher score.
        hasMain = user.GameMain_.UnitManager_.CheckNexusIsDestroy(user.EnemyTeam);
        mainMark.Show(hasMain);
        SetScore(hasMain ? user.EnemyTowerMaxScore : user.MyTowerCurScore);
        RePositionResultTable();
    }

    public void ShowTowers(bool isShown)
    {
        battleRoot.Show(isShown);
        bareRoot.Show(!isShown);
    }

    public void SetScore(int score)
    {
        for (int i = 0; i < scoreObj.Length; i++)
            scoreObj[i].Show(i <= score);
        foreach (ClipPlayer? mark in (ReadOnlySpan<ClipPlayer?>)[.. scoreAnimationComponent, mainMark])
        {
            mark.OrNone()?.Rewind(scoreAniClipName);
            mark.OrNone()?.Sample();
            mark.OrNone()?.Stop();
        }
        endIndex = score;
        applyIndex = 0;
        playScoreTick = 0;
        isPlayScoreUpdate = true;
        scoreLabel.Write("0");
    }

    /// <summary>Shows the player's place in the ranking, and whether it has changed.</summary>
    /// <param name="stringKey">Key of the text for the place.</param>
    /// <param name="prev">The former place. 0 = he had none.</param>
    public void SetRanking(bool active, string stringKey, int prev, int next, bool higherIsBetter)
    {
        rankLabelObj.Show(active);
        rankLabel.Say(stringKey, next);
        bool hasChanged = prev != 0 && next != prev;
        rankUpSprite.Show(hasChanged && next > prev == higherIsBetter);
        rankDownSprite.Show(hasChanged && next > prev != higherIsBetter);
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        if (!isPlayScoreUpdate)
            return;
        playScoreTick += Clock.Delta;
        while (applyIndex < endIndex && playScoreTick >= applyIndex * eachTime)
        {
            if (applyIndex < scoreAnimationComponent.Length)
                Land(scoreAnimationComponent[applyIndex]);
            applyIndex++;
            scoreLabel.Write(Numerals.Of(applyIndex));
        }
        isPlayScoreUpdate = playScoreTick < endIndex * eachTime;
        if (isPlayScoreUpdate || !hasMain)
            return;
        Land(mainMark);
        scoreLabel.Write(Numerals.Of(Score));
    }

    private void Land(ClipPlayer? mark)
    {
        mark.OrNone()?.Play(scoreAniClipName);
        mark.OrNone()?.Rewind(scoreAniClipName);
    }
}
