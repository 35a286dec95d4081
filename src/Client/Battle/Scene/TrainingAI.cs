using System.Collections.Generic;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>Starts battles against an AI player that this client runs itself. The player is always blue, the AI red.</summary>
public sealed class TrainingAI
{
    private const int Seeds = 100;
    private const float ToastSeconds = 2;

    /// <summary>Practice against a Herald of one's choice.</summary>
    public void PlayTraining(int userRank, int selectedHrId, enumDifficulty selectedDiff) => PlayTraining(DB.Instance.GetTrainingInfo(userRank, selectedHrId, selectedDiff));

    public void PlayTraining(List<int> hrIds, int aiGroupId) => PlayTraining(DB.Instance.GetTrainingInfo(hrIds, aiGroupId));

    public void PlayTraining(AI_INFO_TRAINING? aiInfo)
    {
        if (aiInfo == null)
            MainSystem.ShowTopToast(StringTable.Get("TXT_SELECT_AI"), false, ToastSeconds);
        else
            PlayWithAIInfo(aiInfo, enumPlayMode.Training);
    }

    public void PlayEasyTraining(int aiGroupId) => PlayTraining(DB.Instance.GetTrainingInfo(aiGroupId));

    public void PlayWithAIInfo(AI_INFO_TRAINING row, enumPlayMode mode)
    {
        WatchedBattle.Forget();
        SetUp(row, mode, AiBattle.OwnPlayer(), K.Utils.Random.RandomRange(0, Seeds));
        BattleEndWindow.Again = () => Again(row, mode);
        BattleEndWindow.Leave = AiBattle.Leave;
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
    }

    /// <summary>The same two on the same table.</summary>
    private static void Again(AI_INFO_TRAINING row, enumPlayMode mode)
    {
        if (SceneGame.Instance is not { } scene)
            return;
        scene.OnClear(false);
        SetUp(row, mode, AiBattle.OwnPlayer(), K.Utils.Random.RandomRange(0, Seeds));
        scene.OnReStart(false);
    }

    /// <summary>Sets the match up without going to it.</summary>
    public static void SetUp(AI_INFO_TRAINING row, enumPlayMode mode, PlayerList.Player player, int seed)
    {
        MainSystem.GameMain.UserAiPlayerInfoMgr_.SetAISetting(row.JUDGE_BT, row.DIFFICULTY, row.AI_TYPE, false);
        string nick = DB.Instance.FindCardProperty(row.HR_ID)?.GetCARD_NAME() ?? "Traning";
        InitializeGameMain(player, DB.Instance.ConfigData.GAME_MODE, mode, seed, null, AI_INFO_TRAINING.GetUID(), nick, DeckOf(row), row.Ai_Rank(), 0, "", 0, 0, GAME_TYPE.pvp);
    }

    public static void InitializeGameMain(PlayerList.Player? minePlayerData, enumGameMode gameMode, enumPlayMode mode, int randomseed, GamePacket[]? resumeData,
        long aiUID, string aiNick, CardDeck aiDeck, int aiRank, int aiIconId, string aiGuildName, int aiPoint, int aiRanking, GAME_TYPE gameType)
    {
        if (minePlayerData == null)
        {
            Debug.LogError("[E] TrainingAi.InitializeGameMain : _minePlayerData is null");
            return;
        }
        GameMain match = MainSystem.GameMain;
        minePlayerData.team = (int)enumTeam.Blue;
        PlayerList.Player ai = GameUserManager.CreateDummyUser(match.UserManager_, aiUID, enumTeam.Red, aiNick, aiRank, aiRank, aiIconId, aiGuildName, aiPoint, aiPoint, aiRanking);
        ai.deck = aiDeck;
        MainSystem.SetGameMode(gameMode);
        match.InitializeGameMain(GameMain.Platform.Client, mode, randomseed, [minePlayerData, ai], resumeData, minePlayerData.uid, gameType);
    }

    public static CardDeck DeckOf(AI_INFO_TRAINING row)
    {
        List<Card> cards = [];
        foreach (DeckSlot? slot in row.GetDeckSlot())
            if (slot != null)
                cards.Add(new Card(slot.cardBaseId, slot.level));
        return new CardDeck { hr = new Card(row.HR_ID, row.HR_LEVEL) { skinId = row.HR_SKIN_ID }, cards = [.. cards], mapColor = (int)row.MAP_COLOR };
    }
}
