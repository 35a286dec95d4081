using K.HTTP;
using K.Shop;
using K.Utils;
using RuneClash.App;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamCreate() : PopupShell("ui/Team/GUITeam_Create2");

/// <summary>Creates a team or changes its settings. Later the name can be changed for a price, and the country not at all.</summary>
public sealed class GUITeam_PopupCreate : OwnTeamWindow
{
    private const int NAME_MIN_LENGTH = 2;
    private const int NAME_MAX_LENGTH = 14;

    public UILabel? Label_Title;
    public UILabel? Label_Gold;
    public CustomInput? m_Input;
    public UISprite? Spr_Sticker;
    public Toggle? Switch_Public;
    public Toggle? Switch_Private;
    public FoldOut? m_Region;
    public FoldOut? m_Tier;

    /// <summary>Arrow on <see cref="m_Region"/>. Hidden when the country can't be changed.</summary>
    public SceneObject? Obj_RegionArrow;

    /// <summary>Button that creates the team, with the price.</summary>
    public SceneObject? Obj_CreatePrice;

    /// <summary>Button that saves the settings.</summary>
    public SceneObject? Obj_Confirm;

    /// <summary>Button that buys a new name.</summary>
    public SceneObject? Btn_NameChange;

    private CountryProperty[] countries = [];
    private TeamRankLimitProperty[] limits = [];
    private Team? team;
    private int sticker;

    private static UserData User => MainSystem.userData;

    private string TypedName => m_Input?.value.Trim() ?? "";

    private static int Price => DB.Instance.ConfigData.TEAM_CREATE_REQUIRE_GOLD;

    /// <param name="team">null = create a new team.</param>
    public static void Open(Team? team) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamCreate>(window => window.GetUI<GUITeam_PopupCreate>()?.SetMode(team));

    /// <summary>Clears the present name when the player selects the field, and restores it if he leaves the field empty.</summary>
    public override void onCreate()
    {
        base.onCreate();
        m_Input
            .OrNone()
            ?.SetOnSelectDelegate(isSelected =>
            {
                if (team != null && m_Input!.value.Trim() == (isSelected ? team.name : ""))
                    m_Input.value = isSelected ? "" : team.name;
            });
    }

    public void SetMode(Team? team)
    {
        this.team = team;
        sticker = team?.sticker ?? DB_OutGame.Instance.StickerTable.Keys.First();
        countries = GUITeam_TeamSearch.FillCountries(m_Region, team?.country ?? TeamHelper.GetMyCountyCode());
        limits = GUITeam_TeamSearch.FillLimits(m_Tier, team?.rankLimit ?? 0);
        if (m_Region is { Obj: { } region } && region.Get<BoxArea>() is { } touch)
            touch.Enabled = team == null;
        Obj_RegionArrow.Show(team == null);
        m_Input.OrNone()?.value = team?.name ?? "";
        SetPublicTeam(team?.isPublic ?? true);
        Label_Title.Say(team == null ? "TEAM_POPUP_CREATE_TITLE" : "TEAM_POPUP_SETTING_TITLE");
        Obj_CreatePrice.Show(team == null);
        Obj_Confirm.Show(team != null);
        Btn_NameChange.Show(team != null);
        GUITeam_StickerSlot.ShowSticker(Spr_Sticker, sticker);
        InitPriceData();
    }

    /// <summary>
    /// Updates the colour of the price. It shows whether the player has enough gold, which may have changed while another window was open.
    /// </summary>
    public override void onVisible()
    {
        base.onVisible();
        InitPriceData();
    }

    [TrellisEventHandler]
    public void OnClick_PublicTeam() => SetPublicTeam(true);

    [TrellisEventHandler]
    public void OnClick_PrivateTeam() => SetPublicTeam(false);

    [TrellisEventHandler]
    public void OnShowStickerUI() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamSelectSticker>(window => window.GetUI<GUITeam_SelectSticker>()?.Begin(sticker, SetSticker));

    [TrellisEventHandler]
    public void OnConfirm()
    {
        if (!CheckNameWord())
            return;
        if (team == null)
            CreateTeam();
        else if (TypedName != team.name)
            AskToRename(SaveSettings);
        else
            SaveSettings();
    }

    [TrellisEventHandler]
    public void OnSubmitInput() => CheckNameWord();

    [TrellisEventHandler]
    public void OnClick_NameChange()
    {
        if (!CheckNameWord())
            return;
        if (TypedName == team?.name)
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_NAME_NOT_CHANGE_ERROR"));
        else
            AskToRename(null);
    }

    /// <summary>Shows the price of a new name. If the player doesn't want to pay it, the field shows the present name again.</summary>
    /// <param name="then">Runs when the team has its new name.</param>
    private void AskToRename(Action? then)
    {
        string name = TypedName;
        ShopData? price = ShopManager.Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.TEAM_NAME_CHANGE).FirstOrDefault();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupGoodsOk>(window =>
            window
                .GetUI<PopupGoodsOk>()
                ?.Begin(
                    StringTable.Get("TEAM_POPUP_TEAM_NAME_CHANGE_TITLE"),
                    StringTable.GetFormat("TEAM_POPUP_TEAM_NAME_CHANGE_DESC", name),
                    price?.priceId ?? 0,
                    price?.priceAmount ?? 0,
                    () => Rename(name, price, then),
                    cancelAct: () => m_Input.OrNone()?.value = team?.name ?? "",
                    closeAct: null
                )
        );
    }

    private void SetSticker(int chosen)
    {
        sticker = chosen;
        GUITeam_StickerSlot.ShowSticker(Spr_Sticker, sticker);
    }

    private void SetPublicTeam(bool isPublic)
    {
        Switch_Public.OrNone()?.Set(isPublic, false);
        Switch_Private.OrNone()?.Set(!isPublic, false);
    }

    /// <summary>Updates the price of a new team. Shows the player's gold and gems while he creates one, otherwise hides them.</summary>
    private void InitPriceData()
    {
        Label_Gold.Write((User.GetItemCount(UserData.GoldItemId, 0) < Price ? "[f0795a]" : "") + Price.ToCommaString());
        if (team == null)
            GoodsBar.Show(this);
        else
            MainUI.OnHideTopbar();
    }

    /// <summary>Checks the name, and says what is wrong with it. Characters above U+00FF count double towards the maximum length.</summary>
    private bool CheckNameWord()
    {
        string name = TypedName;
        bool isLengthAllowed = name.Length >= NAME_MIN_LENGTH && CustomInput.GetByteCount(name) <= NAME_MAX_LENGTH;
        if (
            isLengthAllowed
            && !name.Contains('-')
            // letters of the Korean alphabet that form no syllable
            && !name.Any(static letter => letter is >= '\u3131' and <= '\u3163')
            && BanWordData.Instance.Validate(name, NAME_MIN_LENGTH, NAME_MAX_LENGTH) == NickInputResult.Ok
        )
            return true;
        MainSystem.ShowPopupOk(
            isLengthAllowed
                ? StringTable.Get("TEAM_CREATE_FAIL_NAME_BAD")
                : StringTable.GetFormat("TEAM_CREATE_FAIL_NAME_LENGTH", NAME_MIN_LENGTH, NAME_MAX_LENGTH)
        );
        m_Input.OrNone()?.value = team?.name ?? "";
        return false;
    }

    /// <summary>Creates the team if the player has enough gold, unless a team has accepted him meanwhile.</summary>
    private void CreateTeam()
    {
        if (User.PlayerTeam != null)
            CloseWindow(true);
        else if (CheckPrice.ItemCode(UserData.GoldItemId, Price))
            SendCreateTeam();
    }

    private void SendCreateTeam()
    {
        TeamCreateRequest request = new(
            TypedName,
            Switch_Public?.value != false,
            GUITeam_TeamSearch.Chosen(countries, m_Region)?.COUNTRY_CODE ?? "",
            RankLimit,
            sticker,
            (int)StringTable.Language_
        );
        Server.Ask<TeamCreateResponse>(
            request,
            reply =>
            {
                if (reply.team is { } founded)
                    TalkSystem.Instance.TeamJoin(
                        MainSystem.userId,
                        founded.id,
                        TeamChatManager.NoticeOf("TEAM_MSG_CHAT_NOTICE_JOIN", User.nick)
                    );
                MainSystem.LogManager.CreateTeam();
                MainSystem.RefreshTopbar();
                CloseWindow(true);
                GUITeam.Open();
            },
            Server.Stay
        );
    }

    private int RankLimit => GUITeam_TeamSearch.Chosen(limits, m_Tier)?.VALUE ?? 0;

    private void SaveSettings() =>
        Server.Ask<TeamSettingReponse>(
            new TeamSettingRequest(sticker, Switch_Public?.value != false, RankLimit),
            _ =>
            {
                CloseWindow(true);
                User.News.TellTeamMembers();
            },
            Server.Stay
        );

    private void Rename(string name, ShopData? price, Action? then) =>
        Server.Ask<TeamNameChangeResponse>(
            new TeamNameChangeRequest(name, price?.priceId ?? 0, price?.priceAmount ?? 0),
            reply =>
            {
                TeamChatManager.Instance.SendNotice("TEAM_MSG_CHAT_NOTICE_TEAM_NAME_CHANGE", name);
                MainSystem.LogManager.GoodsBuy(price?.id ?? 0);
                MainSystem.RefreshTopbar();
                team = reply.team ?? team;
                User.News.TellTeamMembers();
                then?.Invoke();
            },
            Server.Stay
        );
}

public sealed class GUIWindow_TeamSelectSticker() : PopupShell("ui/Team/GUITeam_SelectSticker");

/// <summary>Lets the player choose the sticker of the team.</summary>
public sealed class GUITeam_SelectSticker : GUIWindowBase
{
    public UIReuseScrollView? m_ScrollView;

    private Action<int>? choose;
    private int chosen;

    public void Begin(int sticker, Action<int> choose)
    {
        (chosen, this.choose) = (sticker, choose);
        int[] signs = [.. DB_OutGame.Instance.StickerTable.Keys];
        m_ScrollView
            .OrNone()
            ?.Init(
                signs.Length,
                (item, index) =>
                {
                    if (index < signs.Length)
                        item.GetContent<GUITeam_StickerSlot>()?.SetSticker(signs[index], signs[index] == chosen, Select);
                }
            );
    }

    [TrellisEventHandler]
    public void OnConfirm()
    {
        choose?.Invoke(chosen);
        CloseWindow(true);
    }

    private void Select(int sticker)
    {
        chosen = sticker;
        m_ScrollView.OrNone()?.Refresh();
    }
}

public sealed class GUITeam_StickerSlot : cUIScrollListBase
{
    public UISprite? Spr_Sticker;
    public SceneObject? Spr_Select;

    private int id;
    private Action<int>? act;

    public static void ShowSticker(UISprite? sprite, int sticker)
    {
        StickerProperty? row = DB_OutGame.Instance.FindStickerProperty(sticker);
        Pictures.Show(sprite, row?.ATLAS, row?.STICKER);
    }

    public void SetSticker(int sticker, bool isSelected, Action<int> act)
    {
        (id, this.act) = (sticker, act);
        ShowSticker(Spr_Sticker, sticker);
        Spr_Select.Show(isSelected);
    }

    [TrellisEventHandler]
    public void OnClick() => act?.Invoke(id);
}
