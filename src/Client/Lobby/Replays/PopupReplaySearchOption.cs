using K.Infra;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupReplaySearchOption() : PopupShell("ui/popup/popup_replay_search_option")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>
/// Asks for the options of a search for replays: the company whose battles are searched (see <see cref="CompanyCode"/>), and the name of a
/// player or team. The caller passes in the last options and does the search.
/// </summary>
public sealed class PopupReplaySearchOption : GUIWindowBase
{
    public FoldOut? companyPopupList;
    public InputField? inputTag;

    public sealed class SearchOption
    {
        public CompanyCode companyCode = CompanyCode.VLOrvick;
        public string tag = "";
    }

    private static readonly CompanyCode[] Companies =
    [
        CompanyCode.VLGames,
        CompanyCode.VLOrvick,
        CompanyCode.VANTOR,
        CompanyCode.VLOrvick_Share,
        CompanyCode.TEST,
    ];

    private readonly SearchOption searchOption = new();
    private Action<SearchOption>? onSearch;

    public void Show(CompanyCode companyCode, string tag, Action<SearchOption> onSearch)
    {
        this.onSearch = onSearch;
        (searchOption.companyCode, searchOption.tag) = (companyCode, tag);
        if (companyPopupList.IsAlive())
        {
            if (companyPopupList.choices.Count == 0)
                companyPopupList.choices.AddRange(Companies.Select(static company => company.ToString()));
            companyPopupList.Set(Array.IndexOf(Companies, companyCode), true);
        }
        if (inputTag.IsAlive())
            inputTag.value = tag;
    }

    [TrellisEventHandler]
    public void OnClick_Search()
    {
        searchOption.tag = inputTag.OrNone()?.value ?? "";
        searchOption.companyCode = Companies[companyPopupList.OrNone()?.value ?? Array.IndexOf(Companies, searchOption.companyCode)];
        CloseWindow(true);
        onSearch?.Invoke(searchOption);
    }
}
