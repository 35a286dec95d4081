/*
 * Fills one player's panel from his user data and owns the large Herald texture on it. SetData
 * serves battles between players and picks what to show by loading type, while SetDataAi shows
 * stars and a difficulty instead of a rank. Both go through ShowHerald, which loads the texture
 * and remembers its path, so that Clear can release it when the panel is disabled or another
 * picture is needed.
 */
using K.NetworkPackets;
using K.Utils;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Battle;

/// <summary>One player on the loading screen of a battle: his Herald, his name and his rank.</summary>
public class InGameHrInfoUI : Component
{
    public UITexture? tex_hr;
    public UILabel? lb_name;
    public UILabel? lb_guild_name;
    public SceneObject? obj_rankScore;
    public UILabel? lb_rankScore;
    public Table? rankTable;
    public Table? userTable;
    public SceneObject? Obj_Rank;
    public UISprite? spr_rankIcon;
    public UISprite? spr_rankTitle;
    public UISprite? spr_playerIcon;
    public UIFxComponent? fx_Front;
    public UIFxComponent? fx_back;
    public UISprite? obj_rankNameBG;
    public UILabel? lb_rankName;

    // Difficulty of the AI player in a practice battle, shown instead of a rank.
    public Table? table_difficulty;
    public UILabel? lb_difficulty;
    public List<UISprite?> spr_stars = [];

    /// <summary>Shown in arena modes instead of the rank and the player's icon.</summary>
    public SceneObject? Obj_HrIcon;

    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;

    /// <summary>
    /// Path of the texture that this panel holds, or null when it holds none. It must change
    /// together with the texture, since Clear releases by this path.
    /// </summary>
    private string? tex_hr_path;

    private static GameMain Match => MainSystem.GameMain;

    /// <summary>Number of stars for a difficulty. BEGINNER has the highest value of all, but is the easiest.</summary>
    public static int StarsOf(enumDifficulty difficulty) => difficulty == enumDifficulty.BEGINNER ? 0 : (int)difficulty + 1;

    /// <summary>Whether this is a friendly match, or the replay of one.</summary>
    public static bool IsFriendlyGame() =>
        Match.IsReplay && MainSystem.userData.LastReplay is { } replay
            ? replay.friendly == 1
            : MainSystem.userData.GetRoom(Match.IsObserve).isFriendlyMatch;

    /// <param name="leftPortrait">true for the bottom player, who stands on the left.</param>
    public void SetData(GameUser? user, LoadingUI loadingType, bool leftPortrait)
    {
        // Without a user the panel keeps what it showed before.
        if (user == null)
            return;
        PlayerList.Player player = user.Player_;
        bool isArena = loadingType == LoadingUI.LoadingVersus_Arena;
        // Score and rank name appear just in a PvP battle that is not friendly. Arena and other
        // loading types hide both.
        bool isRanked = loadingType == LoadingUI.LoadingVersus_Pvp && !IsFriendlyGame();
        ShowHerald(user, leftPortrait);
        // In the tutorial the nickname is a key of the string table, not a name to print.
        lb_name.Write(Match.IsTutorial ? StringTable.Get(user.NickName) : user.NickName);
        lb_guild_name.WriteOrHide(player.teamName);
        Obj_Rank.Show(MainSystem.userData.GetRoom(Match.IsObserve).gameType != GAME_TYPE.Arena_sealed_trial);

        obj_rankScore.Show(isRanked);
        lb_rankScore.Write(player.point.ToCommaString());
        obj_rankNameBG.Show(isRanked);
        PlayerIconUtil.SetSpriteColor(obj_rankNameBG, player.rankReal);
        lb_rankName.Say("TXT_RANK_NAME", player.rankReal);
        PlayerIconUtil.SetLabelColor(lb_rankName, player.rankReal);

        Obj_HrIcon.Show(isArena);
        if (isArena)
        {
            // A user without a Herald card gets id 0 here.
            Pictures.ShowHerald(Spr_HrIcon, user.Deck.HeraldCard?.CardBaseId ?? 0, user.Deck.HeraldSkilnID);
            Pictures.ShowMastery(Spr_MasteryIcon, user.Deck.HeraldMasteryPoint);
        }
        // Stays null in an arena or for an unknown rank. The icon is then hidden and the rank
        // effect gets id 0.
        TierRankProperty? rank = isArena ? null : DB.Instance.FindTierRankProperty(player.rankReal);
        spr_rankIcon.Show(rank != null);
        Pictures.Show(spr_rankIcon, rank?.ATLAS, rank?.IMAGE);
        RankEffectManager.Show(fx_Front, fx_back, rank?.ID ?? 0);
        ShowTitle(player);
        PlayerIconProperty? icon = isArena ? null : DB_OutGame.Instance.FindPlayerIconProperty(player.iconId);
        spr_playerIcon.Show(icon != null);
        Pictures.Show(spr_playerIcon, icon?.ATLAS, icon?.IMAGE);
        // The tables are laid out last, after the objects above have been shown or hidden and the
        // texts written.
        userTable.OrNone()?.Reposition();
        rankTable.OrNone()?.Reposition();
    }

    public void SetDataAi(GameUser? user, enumDifficulty difficulty)
    {
        if (user == null)
            return;
        ShowHerald(user, false);
        lb_name.Write(user.NickName);
        // Star i is shown while i is below the count. A difficulty with value 1 has 2 stars, so
        // icons 0 and 1 are shown and the rest hidden; BEGINNER has 0 and hides them all.
        for (int i = 0; i < spr_stars.Count; i++)
            spr_stars[i].Show(i < StarsOf(difficulty));
        lb_difficulty.Say(difficulty.DifficultyToStringKey());
        table_difficulty.OrNone()?.Reposition();
    }

    public void HideRankPoint()
    {
        obj_rankScore.Show(false);
        obj_rankNameBG.Show(false);
        userTable.OrNone()?.Reposition();
    }

    /// <summary>Releases the large picture of the Herald.</summary>
    public void Clear()
    {
        // Makes a repeated call harmless, as a texture is released once for each time it was
        // taken.
        if (tex_hr_path == null)
            return;
        MainSystem.TextureManager.ReleaseTexture(tex_hr_path);
        tex_hr_path = null;
        tex_hr.OrNone()?.mainTexture = null;
    }

    /// <summary>
    /// Also forgets the path, so the next SetData or SetDataAi loads the picture again even for the
    /// same Herald.
    /// </summary>
    protected override void HookDisabled() => Clear();

    private void ShowHerald(GameUser user, bool isLeft)
    {
        CardPortraitProperty? portrait = user.Deck.HeraldCard is { } herald
            ? DB_OutGame.Instance.FindCardPortrait(herald.CardBaseId, user.Deck.HeraldSkilnID)
            : null;
        // The portrait depends on the card and its skin, and each side has its own file. A missing
        // card, portrait or file name ends up as an empty string, which hides the picture below.
        string file = (isLeft ? portrait?.LOADING_HR_LEFT : portrait?.LOADING_HR_RIGHT) ?? "";
        if (!tex_hr.IsAlive())
            return;
        tex_hr.Obj.SetActive(file != "");
        // The same picture is kept without loading it again. With no file, the hidden texture
        // stays held until another picture replaces it or the panel is disabled.
        if (file == "" || tex_hr_path == K.Resources.GetLoadingHrPath(file))
            return;
        // Releases the former texture while its path is still known; the next line overwrites that
        // path.
        Clear();
        tex_hr_path = K.Resources.GetLoadingHrPath(file);
        tex_hr.mainTexture = MainSystem.TextureManager.GetTexture(tex_hr_path);
        tex_hr.MakePixelPerfect();
    }

    /// <summary>Shows the title of the player's rank, but none for the best players of the ranking.</summary>
    private void ShowTitle(PlayerList.Player player)
    {
        // Places count from 1, so a ranking of 0 is not among the best and gets a title. If the
        // last grade were 100, place 100 would have no title and place 101 would have one.
        bool isAmongBest = player.ranking >= 1 && player.ranking <= DB.Instance.FindRankRewardPropertyLastGrade();
        TierTitleProperty? title = isAmongBest ? null : DB.Instance.FindTierTitleDataForDeco(player.point, player.rankReal);
        Pictures.Show(spr_rankTitle, title?.ATLAS, title?.TITLE_FRAME);
    }
}
