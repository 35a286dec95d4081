using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>The players' commands that wait for the frame in which they take effect.</summary>
public sealed class GameInputQueue
{
    /// <summary>How long a replay takes to charge an X mana card with one point of mana.</summary>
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
    /// Adds a command, which takes effect in the frame of its event time. If that frame is already over, the command is not executed here,
    /// and <see cref="GetRunList"/> leaves it out. If it was sent from this machine, its card can be played again.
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
                printErrorLog: true,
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

    /// <summary>
    /// Called when a tutorial script changes the play time. Shifts all commands, so that each one still takes effect after the same delay.
    /// </summary>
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

    /// <summary>
    /// Loads the commands of a battle that is played again or already under way, and sorts them into the order in which they take effect.
    /// </summary>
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

    /// <summary>
    /// Creates the packets that show in replays and to spectators how cards are selected and dragged. The players' real movements are not
    /// known.
    /// </summary>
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
            // Players charge 1.67 points of mana per second. The cast cuts this to 1, so replays show one point per second.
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

    /// <summary>All commands that were or will be executed, in that order. A replay of this battle needs them.</summary>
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

    /// <summary>Moves the packet that was added last to its place in the order.</summary>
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

    /// <summary>Whether the command comes from the local player or from an AI player that runs on this machine.</summary>
    private bool SentFromHere(GamePacket packet)
    {
        if (gameMain_.IsReplay || gameMain_.IsObserve)
            return false;
        return packet.userid == gameMain_.MainUserId || gameMain_.UserAiMgr_?.HasAI(packet.userid) == true;
    }

    /// <summary>Sorts by frame, then user, then arrival. So all clients execute the commands in the same order.</summary>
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
