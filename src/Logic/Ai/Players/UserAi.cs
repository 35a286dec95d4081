using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// An AI player that uses behaviour trees. About once per second the judge tree looks at the units on the board and chooses a card. Then
/// the tree of this card chooses the position.
/// </summary>
public sealed class UserAi
{
    private readonly AICardLock cardLock = new();
    private readonly OrderedDictionary<string, AgentCard> cardAgentTable = new();
    private readonly AgentJudge judgeAgent = new();
    private float actionDelay = 1f;
    private GameUser gameUser = null!;

    public AgentJudge JudgeAgent => judgeAgent;

    public GameUser GameUser => gameUser;

    public bool Initialize(GameUser gameUser, BT_Difficulty difficulty, string judgeFile)
    {
        cardLock.Clear();
        this.gameUser = gameUser;
        gameUser.Difficulty = difficulty;
        gameUser.UserAI_ = this;

        bool complete = true;
        gameUser.Deck.CallbackCardAll(card => complete &= Accept(card, difficulty));
        if (!complete)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] User AI CardAiAgent load failed. userid={0}, _difficulty={1} ",
                gameUser.UserId,
                difficulty
            );
            return false;
        }
        judgeAgent.InitAgent(this);
        judgeAgent.InitComponent();
        if (judgeAgent.LoadAI_FileName(judgeFile))
            return true;
        LogicMain.DebugLog_.LogError("[E] Judge aiagent load failed.");
        return false;
    }

    private bool Accept(UnitCardData card, BT_Difficulty difficulty)
    {
        if (card.CardAIFileName.Length == 0 || card.CardBaseId <= 0 || card.CardId <= 0)
            return false;
        if (GetCardAgent_IfNullCreate(card) != null)
            return true;
        LogicMain.DebugLog_.LogErrorFormat(
            "[E] User AI CardAiAgent load failed. userid={0}, _difficulty={1}, cardbaseId={2}, cardId={3}",
            gameUser.UserId,
            difficulty,
            card.CardBaseId,
            card.CardId
        );
        return false;
    }

    public bool OnUpdate(float deltaTime)
    {
        if (actionDelay > 0f)
        {
            actionDelay -= deltaTime;
            return false;
        }
        // The delay is 0 or less here. Adding to it, and not replacing it, makes up for the time by which it was exceeded.
        actionDelay += K.Utils.Random.RandomRange(80, 120) * 0.01f;
        ResetAgent();
        judgeAgent.OnUpdate(actionDelay, gameUser.GameMain_);
        UnitCardData? card = judgeAgent.RecommandCardAnalysis.BestRecommand?.SelectedCardData;
        if (card != null)
            GetCardAgent_IfNullCreate(card)?.OnUpdate(actionDelay, gameUser.GameMain_);
        return true;
    }

    public void ResetAgent()
    {
        judgeAgent.ResetJudge();
        judgeAgent.ResetRunState();
        for (int i = 0; i < cardAgentTable.Count; i++)
            cardAgentTable.GetAt(i).Value.ResetRunState();
    }

    /// <summary>
    /// Returns the agent of the card, which is created at the first call. Cards with the same base card share one agent and its tree.
    /// Returns null if the card has no table row. Its `CardAIFileName` is "empty" then.
    /// </summary>
    public AgentCard? GetCardAgent_IfNullCreate(UnitCardData card)
    {
        AgentCard? agent = GetCardAgent(card);
        if (agent != null || card.CardAIFileName is "" or "empty")
            return agent;
        agent = new AgentCard();
        agent.InitAgent(this);
        agent.SetCardData(card);
        if (!agent.LoadAI())
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] Card AI Agent load failed. cardgroupid={0}, lv={1}", card.CardAIFileName, card.Level);
            return null;
        }
        cardAgentTable.Add(card.CardAIFileName, agent);
        return agent;
    }

    public AgentCard? GetCardAgent(UnitCardData card) => cardAgentTable.GetValueOrDefault(card.CardAIFileName);

    public void SetLockCard(int slotUniqueId) => cardLock.SetLockCard(slotUniqueId, true);

    public void OnUsedCard(int slotUniqueId) => cardLock.SetLockCard(slotUniqueId, false);

    public bool IsUnLockedCard(int slotUniqueId) => !cardLock.IsLock(slotUniqueId);
}
