/*
 * Owns the AI players of a match in two tables keyed by user id: one for behaviour trees and one
 * for agents that wrap an IAI. Initialize has to come first, because it sets the match and empties
 * both tables, and a new player cannot be attached without a match. After that, OnUpdate drives
 * both kinds, and their commands go to the registered callback or else to the input queue of the
 * match. OnUsedCardFromAI passes the slot of a finished command back to the player it belongs to.
 */
using System.Collections.Generic;
using K.Logic.AI_ML;
using K.Logic.BT;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// The AI players of one match. All of them send their decisions as normal commands through <see cref="ExcuteUserAction"/>, so other
/// clients and replays treat them like those of human players.
/// </summary>
public sealed class UserAiManager
{
    public delegate void delegateExcuteUserAction(GameMain gameMain, GamePacket command);

    private readonly List<GamePacket> notSendedPacketList = new();
    private GameMain? match;
    /// <summary>
    /// Null until the first player is attached. OnUpdate walks the table by index, so players are
    /// updated in the order in which they were attached.
    /// </summary>
    private OrderedDictionary<long, UserAi>? bt_userAITable;
    private OrderedDictionary<long, AIAgent>? ml_userAITable;
    private delegateExcuteUserAction? actionProcessor;

    /// <summary>
    /// While this is set, OnUpdate passes no time on, so the delay in UserAi stands still and later
    /// continues where it stopped.
    /// </summary>
    public bool Pause { get; set; }

    public List<GamePacket> NotSendedPacketList => notSendedPacketList;

    public void Initialize(GameMain gameMain)
    {
        match = gameMain;
        Pause = false;
        ClearUsers();
        notSendedPacketList.Clear();
    }

    public void ClearUsers()
    {
        bt_userAITable?.Clear();
        bt_userAITable = null;
        ml_userAITable?.Clear();
        ml_userAITable = null;
    }

    public void RegistUserActionProcessor(delegateExcuteUserAction? callback) => actionProcessor = callback;

    public void ExcuteUserAction(GamePacket command)
    {
        if (match == null)
            return;
        if (actionProcessor != null)
            actionProcessor(match, command);
        else
            match.InputQueue_.Push(command);
    }

    public bool AttachAI_WithBT(GameUser? user, BT_Difficulty difficulty, string judgeFile)
    {
        if (user == null)
            return false;
        // A second call for the same user succeeds without a change: after a call with Easy, one
        // with Hard leaves the player on Easy.
        if (FindUserAI(user.UserId) != null)
            return true;
        // This also catches a missing match, as the null-conditional access then yields null.
        if (match?.GetGameCardDataMgr(user.UserId) == null)
            return false;
        user.IsAiUser_ = true;
        UserAi userAi = new();
        if (!userAi.Initialize(user, difficulty, judgeFile))
            return false;
        bt_userAITable ??= new OrderedDictionary<long, UserAi>();
        bt_userAITable.Add(user.UserId, userAi);
        return true;
    }

    /// <summary>
    /// A repeated call keeps the agent of the user, but initializes it again and gives it the new
    /// IAI.
    /// </summary>
    public bool Attach_WithIAI(GameUser? user, GameUser? otherUser, IAI ai)
    {
        if (user == null || match == null)
            return false;
        ml_userAITable ??= new OrderedDictionary<long, AIAgent>();
        if (!ml_userAITable.TryGetValue(user.UserId, out AIAgent? agent))
        {
            agent = new AIAgent();
            ml_userAITable.Add(user.UserId, agent);
        }
        ai.Initialize(user.Player_, otherUser?.Player_);
        agent.Initialize(match, user);
        agent.SetAI(ai);
        return true;
    }

    public bool HasAI() => bt_userAITable is { Count: > 0 } || ml_userAITable is { Count: > 0 };

    public bool HasAI(long userId) => FindUserAI(userId) != null || FindUserAIML(userId) != null;

    public UserAi? FindUserAI(long userId) => bt_userAITable?.GetValueOrDefault(userId);

    public AIAgent? FindUserAIML(long userId) => ml_userAITable?.GetValueOrDefault(userId);

    public void OnUpdate(float deltaTime)
    {
        if (Pause)
            return;
        // The count is read again in each pass, so the loop ends if an update leads to ClearUsers.
        for (int i = 0; i < (bt_userAITable?.Count ?? 0); i++)
            bt_userAITable!.GetAt(i).Value.OnUpdate(deltaTime);
        for (int i = 0; i < (ml_userAITable?.Count ?? 0); i++)
            ml_userAITable!.GetAt(i).Value.OnUpdateAI(deltaTime);
    }

    /// <summary>Lets an AI player use a slot again after the match has executed or dropped the command of its card.</summary>
    public void OnUsedCardFromAI(long userId, int slotUniqueId)
    {
        // The behaviour tree comes first if the user is in both tables. An unknown user is
        // ignored.
        UserAi? userAi = FindUserAI(userId);
        if (userAi != null)
            userAi.OnUsedCard(slotUniqueId);
        else
            FindUserAIML(userId)?.OnUsedCard_(slotUniqueId);
    }

    public void OnDestroy() => ClearUsers();

    public void Release()
    {
        notSendedPacketList.Clear();
        match = null;
        actionProcessor = null;
    }
}
