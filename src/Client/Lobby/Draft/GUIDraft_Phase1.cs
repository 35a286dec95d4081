using System;
using Gantry;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>Each player looks at the Heralds he is offered and takes one.</summary>
public sealed class GUIDraft_Phase1 : Component
{
    /// <summary>More Heralds are shown smaller.</summary>
    private const int RoomFor = 3;

    /// <summary>One place for each Herald; those that are too many stay empty.</summary>
    public SceneObject?[] places = [], cards = [], marks = [];

    public UILabel?[] names = [];
    public Grid? table;
    public UILabel? Label_Process;
    public GrayButtonController? Btn_Confirm;

    private GUIDraft? m_Parent;
    private int[] heralds = [];
    private int m_SelectHrId, m_ResumeSelectHrId;
    private double m_StartTime;
    private bool isConfirmed;

    public void Initialize(GUIDraft parent)
    {
        (m_Parent, m_StartTime) = (parent, Clock.Now);
        heralds = [];
        m_SelectHrId = 0;
    }

    public void SetResumeData(ResumeDraft state) => m_ResumeSelectHrId = Array.Find(state.draftInfos, static info => info.uid == MainSystem.userId)?.hrId ?? 0;

    public void Begin(int[] hrList)
    {
        if (m_Parent is { IsResumed: true })
            m_Parent.IsResumed = false;
        else
            m_ResumeSelectHrId = 0;
        heralds = hrList;
        m_SelectHrId = m_ResumeSelectHrId;
        MainSystem.LogManager.DraftLog.SetHrList(hrList);
        Lock(m_SelectHrId != 0);
        Refresh();
    }

    [TrellisEventHandler]
    public void SelectCard(int index)
    {
        if (isConfirmed || index >= heralds.Length)
            return;
        m_SelectHrId = heralds[index];
        TcpClients.Instance.game.SendDraftHrPick(new DraftHrPick { hrId = m_SelectHrId });
        Refresh();
    }

    [TrellisEventHandler]
    public void OnConfirm()
    {
        if (isConfirmed || m_SelectHrId == 0)
            return;
        MainSystem.LogManager.DraftLog.SetHrChoiceTime((long)Clock.Now - (long)m_StartTime);
        MainSystem.LogManager.DraftLog.SetChoiceHr(m_SelectHrId);
        TcpClients.Instance.game.SendDraftHrChoice(new DraftHrChoice { hrId = m_SelectHrId });
        Lock(true);
        Refresh();
    }

    private void Lock(bool isLocked)
    {
        isConfirmed = isLocked;
        Btn_Confirm.OrNone()?.SetTrigger(isLocked || m_SelectHrId == 0, true);
        Label_Process.OrNone()?.text = StringTable.Get(isLocked ? "DRAFT_HR_UI_NOTICE_REAR" : "DRAFT_HR_UI_NOTICE_FRONT");
    }

    private void Refresh()
    {
        Btn_Confirm.OrNone()?.SetTrigger(isConfirmed || m_SelectHrId == 0, true);
        for (int i = 0; i < places.Length; i++)
        {
            CardProperty? row = i < heralds.Length ? DB.Instance.FindCardProperty(heralds[i]) : null;
            places[i].OrNone()?.SetActive(row != null);
            if (row == null)
                continue;
            CardPicture.Show(cards[i]!, row);
            names[i].OrNone()?.text = row.GetCARD_NAME();
            marks[i].OrNone()?.SetActive(heralds[i] == m_SelectHrId);
        }
        if (table.OrNone() is not { } list)
            return;
        float scale = Math.Min(1, (float)RoomFor / Math.Max(heralds.Length, 1));
        list.Transform.LocalScale = new(scale, scale, 1);
        list.Reposition();
    }
}
