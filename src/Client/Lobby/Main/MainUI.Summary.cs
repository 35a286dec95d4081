/*
 * Fills the lobby's widgets from the user data and the property tables. `RefreshUI` is the full
 * pass, run by `Show` and by `Welcome`, while the smaller methods redo one part, as `onEnable`
 * does with `LoadAndShowHRObject`. The callback for the Herald's figure reads the `welcome` field,
 * so `Welcome` must set it before it calls `RefreshUI`.
 */
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Shows the player's data in the lobby.
public sealed partial class MainUI
{
    public void RefreshUI()
    {
        UpdateNick();
        TierImageRefesh();
        BadgeBtnRefresh();
        // Enables clicks on the Herald even during a search. `onVisible` therefore calls
        // `ActiveLobbyCollider` again after `Show`, and in the reverse order the Herald would stay
        // clickable while searching.
        ActiveLobbyCollider(true);
        LoadAndShowHRObject();
        RefreshEvent();
        Obj_ArenaOpenEffect.Show(K.Utils.ContentLock.IsOpen(eContentLockType.Arena));
        Grid_LeftMenu.OrNone()?.Reposition();
    }

    public void UpdateNick()
    {
        lb_userNickName.Write(User.IsNotCreatedNickName() ? "" : User.nick);
    }

    public void UserDataRefresh() => UpdateNick();

    public void TierImageRefesh()
    {
        int rank = User.rankID;
        TierProperty? tier = DB.Instance.FindTierProperty(User.tierID);
        TierRankProperty? tierRank = DB.Instance.FindTierRankProperty(rank);
        // Without a matching row both icons keep their previous picture, whereas a missing title
        // is cleared below.
        if (tierRank != null)
        {
            Pictures.Show(Spr_RankIcon, tierRank.ATLAS, tierRank.IMAGE);
            Pictures.Show(gradeIcon, tierRank.ATLAS, tierRank.IMAGE);
        }
        ShowRankEffect();
        if (tier != null)
            Pictures.Show(matchPointIcon, tier.MATCH_POINT_ATLAS, tier.MATCH_POINT_ICON);
        TierTitleProperty? title = DB.Instance.FindTierTitleDataForDeco(User.matchPoint, rank);
        if (title != null)
            Pictures.ShowTitle(Label_RankTitle, [Spr_RankTitle], title);
        else
            Pictures.Show(Spr_RankTitle, null, null);
        Label_RankTitle.Show(title != null);
        PlayerIconProperty? face = DB_OutGame.Instance.FindPlayerIconProperty(User.PlayerIconId);
        Spr_PlayerIcon.Show(face != null);
        if (face != null)
            Pictures.Show(Spr_PlayerIcon, face.ATLAS, face.IMAGE);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, rank);
        Label_RankValue.Write(StringTable.GetFormat("TXT_RANK_NAME", rank));
        PlayerIconUtil.SetLabelColor(Label_RankValue, rank);
        PlayerIconUtil.SetSpriteColor(Spr_RankValueBG, rank);
        if (rankGague.IsAlive())
        {
            // Holds the points to subtract: the larger of the last rewarded total and the gauge's
            // own points, but at least 0. With 100 rewarded and 110 on the gauge it is 110.
            int notYetCounted = System.Math.Max(0, System.Math.Max(User.lastReward_RankRewardPoint, rankGague.GetPoint()));
            // Passes on just the difference: 120 match points less 110 gives 10. If the player has
            // dropped to 90, it is -20.
            rankGague.CountRankPoint(User.matchPoint - notYetCounted, false);
        }
        ShowTeamName();
        OutGameBg.Instance?.RefreshTierBgTexture();
    }

    public void ShowTeamName()
    {
        lb_userTeamName.WriteOrHide(User.PlayerTeam?.name);
        // Must follow the write, so that the layout uses the new text. In `RefreshUI` the nickname
        // has been written by then, too.
        Table_Name.OrNone()?.Reposition();
    }

    public void ShowRankEffect() => RankEffectManager.Show(FxComp_TierFront, FxComp_TierBack, User.rankID);

    public void BadgeBtnRefresh()
    {
        foreach (UIBadgeBtn button in badgeBtn)
            if (button.IsAlive())
                button.onVisible();
    }

    /// <summary>
    /// Shows the current deck and the figure of its Herald. If the figure was not visible yet, the Herald greets the player: during the
    /// welcome after a login at once, otherwise when <see cref="Notice_LobbyMotion"/> has its turn. While the lobby shows the tutorial
    /// guide, his figure stands in the Herald's place, and greets nobody.
    /// </summary>
    public void LoadAndShowHRObject()
    {
        SimpleDeck? current = User.GetSimpleDeckByDeckNo(User.CurrentDeckIndex);
        deck.OrNone()?.Show(current);
        lobbyDeckImageRoot.OrNone()?.Obj.SetActive(true);
        // Without a deck or a portrait the Herald's icon, mastery and figure are left as they are.
        // The deck widget has already been given the null deck.
        if (current == null || DB_OutGame.Instance.FindCardPortrait(current.hrId, User.GetSkinId(current.hrId)) is not { } portrait)
            return;
        Pictures.Show(sprite_hrIcon, portrait.SLOT_ATLAS, portrait.SLOT_SPRITE);
        RefreshHRMastery();
        bool isGuide = User.IsShowTutorialNPC;
        SceneLobby.InitAndShowHR(
            isGuide ? OutGameConfigration.configData.TUTO_LOBBY_CHANGE_MODEL_NAME : portrait.LOBBY_PREFAB,
            lobbyDeckImageRoot,
            dragRotateCollider,
            _ =>
            {
                if (isGuide)
                    return;
                if (welcome != null)
                    LobbyChacterMotion();
                else
                    NoticeManager.Instance.Add<Notice_LobbyMotion>();
            }
        );
    }

    /// <summary>Shows how well the player masters the Herald of his current deck. A new grade is shown only after its notice.</summary>
    public void RefreshHRMastery()
    {
        if (!hrMastery.IsAlive() || HrMasteryManager.GetCurHr() is not { } current)
            return;
        // A waiting notice knows the state that the player last saw, so it takes precedence over
        // the manager's previous card.
        Card? before = NoticeManager.Instance.Find<Notice_HrMasteryGetTitle>() is { } told
            ? told.GetPrev()
            : MainSystem.HrMasteryManager_.GetPrevHr();
        // False if there is no earlier card or it belongs to another Herald, so changing decks
        // doesn't hold back a grade. Going from grade 2 to 3 with the same Herald gives true, and
        // the old card is shown.
        bool isToBeTold =
            before?.cardBaseId == current.cardBaseId
            && HrMasteryManager.GetCurrentGrade(before.masteryPoint) < HrMasteryManager.GetCurrentGrade(current.masteryPoint);
        // `onInvisible` hides this widget, so it has to be activated again here.
        hrMastery.Obj.SetActive(true);
        hrMastery.Refresh(isToBeTold ? before : current, false);
    }

    public void ShowHrMasteryEffect() => hrMasteryGetFx.PlayAnimation();

    public void ShowPlayerIconEffect() => FxComp_PlayerIcon.PlayAnimation();

    public void RefreshEvent()
    {
        UserData.Event? bonus = User.FindEvent(UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND, false);
        // Until this preference is set, the first-entry effect takes the place of the bonus mark,
        // even if a bonus event is running.
        bool isFirst = !User.GetContentPref(ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_BATTLE, false);
        battleFirstEnterFx.Show(isFirst);
        battleEventToggle.Show(bonus != null && !isFirst);
        if (bonus != null && !isFirst && battleEventLabel.IsAlive())
            battleEventLabel.text = StringTable.GetFormat("TXT_LUMENPASS_SPARK_STRIKE_DESC_RESULT", bonus.GetDisplayValue());
    }

    /// <summary>Lets the Herald answer as if the player had clicked him.</summary>
    public void LobbyChacterMotion() => dragRotateCollider.OrNone()?.OnClick();
}
