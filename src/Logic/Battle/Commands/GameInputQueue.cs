using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>Everything the players do, waiting for the frame in which it takes effect.</summary>
public sealed class GameInputQueue
{
    /// <summary>Charging a card is replayed in steps of this length.</summary>
    private const int ReplayedChargeMs = 1000;
    private const int LongestReplayedDragMs = 1000;
    private const int ShortestReplayedDragMs = 100;

    public GameMain gameMain_ = null!;
    public GamePacketFrame<GamePacket> packets_input = new();
    public GamePacketFrame<EmoticonPacket> packets_emoticon = new();
    public GamePacketFrame<GamePacket> packets_cardselect = new();

    private int arrivals;

    public void Initialize(GameMain gameMain)
    {
        gameMain_ = gameMain;
        packets_input.SetEnableDataBackup(true);
        packets_emoticon.SetEnableDataBackup(true);
        packets_cardselect.SetEnableDataBackup(true);
    }

    public void Reset()
    {
        packets_input.Clear();
        packets_emoticon.Clear();
        packets_cardselect.Clear();
        arrivals = 0;
    }

    public void Release() => gameMain_ = null!;

    public void OnStart()
    {
        packets_input.OnStart();
        packets_emoticon.OnStart();
        packets_cardselect.OnStart();
    }

    /// <summary>
    /// Takes a command for the frame of its event time. A late one is reported and stays listed, but never runs, and
    /// no replay may run it either. If it was sent from here, its card goes back to the hand.
    /// </summary>
    public void Push(GamePacket input)
    {
        if (!HasFinitePosition(input))
            return;
        input.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(input.eventTimeMs);
        int currentFrame = gameMain_.Simulator_.CurrentFrameCount;
        if (currentFrame >= input.eventFrame)
        {
            LogicMain.DebugLog_.ShowPopup(
                true,
                string.Format(
                    System.Globalization.CultureInfo.InvariantCulture,
                    "[Simulate] Past GamePacket!! user={0}, curFrame={1}, packetFrame={2}, myUid={3}",
                    input.userid,
                    currentFrame,
                    input.eventFrame,
                    gameMain_.MainUserId
                )
            );
        }

        bool isLate = input.eventFrame < currentFrame;
        packets_input.Add(input, !isLate);
        if (gameMain_.IsObserve)
            SetCardSelectData(input, false);
        PutLastInOrder();

        if (isLate && SentFromHere(input))
            gameMain_.GetGameCardDataMgr(input.userid)?.OnLateCommand(input);
    }

    /// <summary>A card that is on its way still takes as long as before, and a late one stays late.</summary>
    public void OnClockChanged(int frames)
    {
        foreach (GamePacket command in packets_input.DataList)
            command.eventFrame += frames;
    }

    public GamePacket? PopWithFrameCount(int currentFrameCount) => packets_input.PopEqual(currentFrameCount);

    public GamePacket? PopCardSelectWithFrameCount(int currentFrameCount) => packets_cardselect.PopEqual(currentFrameCount);

    public EmoticonPacket? PopEmoticonWithFrameCount(int currentFrameCount) => packets_emoticon.PopLess(currentFrameCount);

    public void PushEmoticon(EmoticonPacket emoticon) => packets_emoticon.Add(emoticon);

    public void SetReplayEmoticonData(EmoticonPacket[]? emoticons)
    {
        if (emoticons != null)
            packets_emoticon.Set(emoticons);
    }

    /// <summary>Takes a whole recorded battle. The list ends up in the order the live battle ran it.</summary>
    public void SetReplayData(GamePacket[]? commands)
    {
        if (commands == null)
            return;
        packets_input.Clear();
        arrivals = 0;
        foreach (GamePacket command in commands)
        {
            if (command == null || !HasFinitePosition(command))
                continue;
            packets_input.Add(command);
            PutLastInOrder();
        }
    }

    /// <summary>Derives what the hands showed while a recorded battle was played.</summary>
    public void SetCardSelectData(GamePacket[]? commands)
    {
        packets_cardselect.Clear();
        if (commands == null)
            return;
        foreach (GamePacket command in commands)
            SetCardSelectData(command, true);
    }

    public void SetCardSelectData(GamePacket? input, bool setXMana)
    {
        if (input == null || input.Type_ is not (GamePacket.Type.Summon or GamePacket.Type.HrSummon or GamePacket.Type.ExtraSummon))
            return;

        int time = input.eventTimeMs;
        int slot = input.int1;
        enumTeam team = (enumTeam)input.int2;
        GameConfigData config = DB.Instance.ConfigData;
        bool observe = gameMain_.IsObserve;

        GamePacket pick = GameUserAction.CardPick(slot, input.userid, team, true);
        bool charges =
            input.xManaCost > 0 && ((input.Type_ == GamePacket.Type.Summon && setXMana) || input.Type_ == GamePacket.Type.ExtraSummon);
        if (charges)
        {
            // Points per second stand in for seconds per point here: right at one point a second, and recorded battles rest on it.
            int step = ReplayedChargeMs * (int)gameMain_.Rule_.ManaGauageXmanaTime;
            int count = System.Math.Min(input.xManaCost, K.Utils.ManaCost.Max);
            for (int charge = 1; charge <= count; charge++)
                AddCardSelect(GameUserAction.CardXManaCharge(slot, input.userid, team, charge), time - (step * (count - charge + 1)));
            pick.eventTimeMs = time - (step * (count + 1));
        }
        else
        {
            pick.eventTimeMs = time - config.GetCardSelectMS(observe);
        }

        int path = config.GetCardPathMS(observe);
        if (path < 0)
            path = ShortestReplayedDragMs;
        else if (path > LongestReplayedDragMs)
            path = LongestReplayedDragMs;

        AddCardSelect(pick, pick.eventTimeMs);
        AddCardSelect(GameUserAction.CardDrag(input.float1, input.float2, slot, input.userid, team), time - path);
        AddCardSelect(GameUserAction.CardPick(slot, input.userid, team, false), time);
    }

    /// <summary>Every command that ran or will run, in that order: what a replay of this battle needs.</summary>
    public List<GamePacket> GetRunList()
    {
        List<GamePacket> commands = new(packets_input.dataListBackup ?? packets_input.DataList);
        QuickSort.Sort(commands, default(RunOrder));
        return commands;
    }

    public bool HasInput(long userId, GamePacket.Type type)
    {
        List<GamePacket> list = packets_input.DataList;
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].userid == userId && list[i].type == (int)type)
                return true;
        }
        return false;
    }

    private static bool HasFinitePosition(GamePacket packet) => float.IsFinite(packet.float1) && float.IsFinite(packet.float2);

    private void AddCardSelect(GamePacket packet, int timeMs)
    {
        packet.eventTimeMs = timeMs;
        packet.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(timeMs);
        packets_cardselect.Add(packet);
    }

    /// <summary>Moves the packet added last to its place.</summary>
    private void PutLastInOrder()
    {
        List<GamePacket> list = packets_input.DataList;
        int index = list.Count - 1;
        GamePacket packet = list[index];
        packet.arrival = arrivals++;
        while (index > 0 && default(RunOrder).Compare(packet, list[index - 1]) < 0)
        {
            list[index] = list[index - 1];
            index--;
        }
        list[index] = packet;
    }

    /// <summary>The local player's commands, and those of AI players that this client runs.</summary>
    private bool SentFromHere(GamePacket packet)
    {
        if (gameMain_.IsReplay || gameMain_.IsObserve)
            return false;
        return packet.userid == gameMain_.MainUserId || gameMain_.UserAiMgr_?.HasAI(packet.userid) == true;
    }

    /// <summary>By frame, then user, then arrival: no two commands are equal, so every client runs them alike.</summary>
    private readonly struct RunOrder : IComparer<GamePacket>
    {
        public int Compare(GamePacket? a, GamePacket? b)
        {
            if (a!.eventFrame != b!.eventFrame)
                return a.eventFrame.CompareTo(b.eventFrame);
            return a.userid != b.userid ? a.userid.CompareTo(b.userid) : a.arrival.CompareTo(b.arrival);
        }
    }
}
