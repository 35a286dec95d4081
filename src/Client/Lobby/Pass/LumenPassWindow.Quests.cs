/*
 * Fills the two quest slots of the pass window and animates the points from a claimed quest. Both
 * requests touch the view only in their reply callbacks. After a claim, `Collect` runs through
 * `Show`, which stops any running animation first, and hands over to `RunTo` for the counting.
 */
using System.Collections;
using K.HTTP;

namespace RuneClash.Lobby;

// The quests of the pass.
public sealed partial class LumenPassWindow
{
    /// <summary>Gets the current quests from the server, and shows them.</summary>
    internal void RequestQuestRefresh() =>
        Server.Ask<QuestRefreshResponse>(
            new QuestRefreshRequest(),
            _ =>
            {
                RefreshQuest();
                ShowState();
            },
            Server.Stay
        );

    internal void RequestQuestRewardGet(LumenPassQuest target, UserData.QuestItem quest) =>
        Server.Ask<QuestRewardGetResponse>(
            new QuestRewardGetRequest(quest.slotNo),
            _ =>
            {
                MainSystem.LogManager.LumenPassQuestClear([quest.id]);
                User.AddQuestClear(quest.slotNo);
                // the window is gone if a battle has begun meanwhile
                if (this.IsAlive())
                    Show(Collect(target));
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_QuestRewardMultiGet);
            },
            Server.Stay
        );

    internal void RefreshQuest()
    {
        // Empty while the window still shows the last season, so both slots get null.
        List<UserData.QuestItem> open = track?.Season == User.CurrentLumenPass ? User.GetShownLumenPassQuest() : [];
        questNote.Show(open.Count > 0);
        quest0.OrNone()?.Refresh(this, open.ElementAtOrDefault(0), waitingOrder: 0);
        // With no open quest the slots get orders 0 and 1; with one, this slot is the first to
        // wait and gets 0.
        quest1.OrNone()?.Refresh(this, open.ElementAtOrDefault(1), waitingOrder: open.Count == 0 ? 1 : 0);
    }

    private IEnumerator Collect(LumenPassQuest target)
    {
        // `track.Point` is still the displayed value: with 120 shown and 150 reached, 30 fly, then
        // `RunTo` counts from 120.
        yield return target.Fly(Season.GetPoint() - (int)track!.Point, pointLabel!.Transform.Position);
        RefreshQuest();
        yield return RunTo(Season.GetPoint());
    }
}
