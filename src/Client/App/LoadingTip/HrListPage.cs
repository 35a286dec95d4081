using System.Collections;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Ui;

namespace LoadingTip;

/// <summary>Gets the clicks on the Heralds in <see cref="HrListPage"/>.</summary>
public interface IHrListMenuClickListener
{
    void OnCharClick(HrListMenu menu);
}

/// <summary>A Herald in <see cref="HrListPage"/>.</summary>
public sealed class HrListMenu : Component
{
    private LoadingTipProperty? data;
    private IHrListMenuClickListener? clickListener;

    public LoadingTipProperty? GetData() => data;

    public void Refresh(LoadingTipProperty row, IHrListMenuClickListener? listener) => (data, clickListener) = (row, listener);

    [TrellisEventHandler]
    public void OnCharClick() => clickListener?.OnCharClick(this);
}

/// <summary>
/// Shown during a long download. All Heralds stand side by side. If the player chooses none, the page about the first one opens after some
/// seconds.
/// </summary>
public sealed class HrListPage : Component
{
    /// <summary>Seconds before the page about the first Herald opens.</summary>
    private const float Patience = 5;

    /// <summary>`LOADING_TIP_ID` of the rows that belong to no Herald.</summary>
    private const int NoHerald = 1;

    public Transform? menuParent;
    public Table? menuGrid;

    private readonly List<HrListMenu> menuList = [];
    private IHrListMenuClickListener? clickListener;

    /// <summary>
    /// Returns the rows of the Heralds, in the order in which they are shown. `userType` is an <see cref="enumLoginType"/>, because new
    /// players can get other rows.
    /// </summary>
    public static List<LoadingTipProperty> HeraldsFor(int userType) =>
        DB_OutGame.Instance.FindLoadingTipDataList(userType)?.FindAll(static row => row.LOADING_TIP_ID != NoHerald) ?? [];

    public void Refresh(IHrListMenuClickListener listener)
    {
        clickListener = listener;
        foreach (LoadingTipProperty row in HeraldsFor((int)MainSystem.userData.loginType))
        {
            if (
                K.ResourceManager.Load<Blueprint>($"ui/loading_tip/HrList_{row.LOADING_TIP_ID}") is not { } layout
                || UiTree.Add(menuParent ?? Transform, layout).Get<HrListMenu>() is not { } menu
            )
                continue;
            menu.Refresh(row, listener);
            menuList.Add(menu);
        }
        menuGrid.OrNone()?.Reposition();
    }

    public void Clear()
    {
        foreach (HrListMenu menu in menuList)
            Engine.Destroy(menu.Obj);
        menuList.Clear();
    }

    public void SetActive(bool on) => Obj.SetActive(on);

    protected override void HookEnabled() => RunRoutine(ChooseFirst());

    private IEnumerator ChooseFirst()
    {
        yield return Wait.Seconds(Patience);
        if (menuList.Count > 0)
            clickListener?.OnCharClick(menuList[0]);
    }
}
