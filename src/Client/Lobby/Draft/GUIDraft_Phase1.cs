/*
 * Keeps the selected Herald and draws the offer around it. GUIDraft calls Initialize and then
 * Begin with the offer; after a lost connection, SetResumeData comes in between, so that Begin can
 * restore the earlier choice. A click on a Herald sends a pick that can still change, and
 * OnConfirm sends the final choice and locks the selection. A replay sets the same fields through
 * its own two methods and sends nothing. Both ways end in Refresh, which draws everything from
 * these fields.
 */
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>The first phase of a draft: each player chooses one of the Heralds whom the server offers.</summary>
public sealed class GUIDraft_Phase1 : Component
{
    /// <summary>If there are more Heralds than this, they are shown smaller.</summary>
    private const int RoomFor = 3;

    public SealedDeck_Hr_Slot? template;
    public Grid? table;
    public UILabel? Label_Process;

    /// <summary>The skill of the selected Herald.</summary>
    public UILabel? skillName;
    public UILabel? skillDesc;

    public GrayButtonController? Btn_Confirm;

    private Rows<SealedDeck_Hr_Slot>? places;
    private GUIDraft? draft;
    private int[] heralds = [];
    private int selectedHrId;
    private int resumedHrId;
    private int resumedPick;
    private double startTime;
    private bool isConfirmed;

    private bool IsReplay => draft is { IsReplay: true };

    public void Initialize(GUIDraft parent)
    {
        (draft, startTime) = (parent, Clock.Now);
        heralds = [];
        selectedHrId = 0;
    }

    public void SetResumeData(ResumeDraft state)
    {
        // `hrId` is the confirmed Herald and `hrPick` the one that was merely selected. Both
        // become 0 if the state has no entry for this user.
        DraftInfos? own = Array.Find(state.draftInfos, static info => info.uid == MainSystem.userId);
        (resumedHrId, resumedPick) = (own?.hrId ?? 0, own?.hrPick ?? 0);
    }

    public void Begin(int[] hrList)
    {
        // The flag is used up here, so the restored values count for one Begin. The next Begin
        // clears them, and a later draft can't inherit an old choice.
        if (draft is { IsResumed: true })
            draft.IsResumed = false;
        else
            resumedHrId = resumedPick = 0;
        heralds = hrList;
        // after a reconnect, select the same Herald again, because the player gets the selected Herald when the time is up
        selectedHrId = resumedHrId != 0 ? resumedHrId : resumedPick;
        MainSystem.LogManager.DraftLog.SetHrList(hrList);
        // Comes after the selection is set, because Lock reads selectedHrId for the button. A
        // restored pick alone leaves the choice open.
        Lock(resumedHrId != 0);
        Refresh();
    }

    public void Replay_SelectHRPick(int hrId)
    {
        selectedHrId = hrId;
        Refresh();
    }

    public void Replay_SelectHRChoice(int hrId)
    {
        selectedHrId = hrId;
        Lock(true);
        Refresh();
    }

    public void SelectCard(OutGameCardData herald)
    {
        if (isConfirmed || IsReplay)
            return;
        selectedHrId = herald.OriginCardId;
        TcpClients.Instance.game.SendDraftHrPick(new DraftHrPick { hrId = selectedHrId });
        Refresh();
    }

    [TrellisEventHandler]
    public void OnConfirm()
    {
        if (isConfirmed || IsReplay || selectedHrId == 0)
            return;
        MainSystem.LogManager.DraftLog.SetHrChoiceTime((long)Clock.Now - (long)startTime);
        MainSystem.LogManager.DraftLog.SetChoiceHr(selectedHrId);
        TcpClients.Instance.game.SendDraftHrChoice(new DraftHrChoice { hrId = selectedHrId });
        // Locks at once without waiting for an answer, so a second click can't send another
        // choice.
        Lock(true);
        Refresh();
    }

    private void Lock(bool isLocked)
    {
        isConfirmed = isLocked;
        Btn_Confirm.OrNone()?.SetTrigger(isLocked || selectedHrId == 0, true);
        // a replay shows the name of the player who chooses
        Label_Process.Write(draft?.Replayer?.nick ?? StringTable.Get(isLocked ? "DRAFT_HR_UI_NOTICE_REAR" : "DRAFT_HR_UI_NOTICE_FRONT"));
    }

    private void Refresh()
    {
        Btn_Confirm.Show(!IsReplay);
        // Repeated from Lock, because SelectCard changes the selection without calling Lock.
        Btn_Confirm.OrNone()?.SetTrigger(isConfirmed || selectedHrId == 0, true);
        places ??= new(template, table);
        places.Show(
            heralds,
            (place, herald, _) =>
                place.SetData(
                    OutGameCardDatas.Borrowed(herald, GUIDraft.HeraldLevel),
                    herald == selectedHrId,
                    SelectCard,
                    enumPrevUIType.draft
                )
        );
        SkillProperty? skill = selectedHrId == 0 ? null : HeraldSheet.SkillOf(selectedHrId);
        skillName.Write(skill == null ? "" : StringTable.Get($"HERALD_SKILL_{skill.SKILL_ID}"));
        skillDesc.Write(skill == null ? "" : StringTable.Get($"HERALD_SKILL_DESC_{skill.SKILL_ID}"));
        if (table.OrNone() is not { } list)
            return;
        // Three Heralds or fewer keep scale 1, four get 3 / 4 = 0.75 and six get 0.5. The inner
        // Max avoids a division by zero when there are no Heralds.
        float scale = Math.Min(1, (float)RoomFor / Math.Max(heralds.Length, 1));
        list.Transform.LocalScale = new(scale, scale, 1);
        list.Reposition();
    }
}
