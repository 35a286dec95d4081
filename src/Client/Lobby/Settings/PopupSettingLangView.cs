/*
 * Lets the player pick a language with a row of toggles and applies it by a restart. Refresh_Lang
 * draws the toggles from StringTable.Language_ whenever the view is enabled. A click runs through
 * ChangeLanguage, which asks first: yes stores the language and restarts, no draws the toggles
 * again from the language still in use.
 */
namespace RuneClash.Lobby;

/// <summary>Lets the player choose the language of the game. The game restarts to apply it.</summary>
public sealed class PopupSettingLangView : Component
{
    /// <summary>The button at index i belongs to the <see cref="StringTable.enumLanguage"/> with the number i + 1.</summary>
    public Toggle[] toggle_lang = [];
    public Grid? table_lang;

    public static string GetLanguageNameString(StringTable.enumLanguage lang) =>
        StringTable.Get($"TXT_SETTING_LANGUAGE_{lang.ToString().ToUpperInvariant()}");

    [TrellisEventHandler]
    public void OnClick_Lang()
    {
        for (int i = 0; i < toggle_lang.Length; i++)
            if (toggle_lang[i].value)
                ChangeLanguage((StringTable.enumLanguage)(i + 1));
    }

    public void ChangeLanguage(StringTable.enumLanguage lang)
    {
        // The current language needs no restart, so choosing it again asks nothing.
        if (lang == StringTable.Language_ || !StringTable.IsSupport(lang))
            return;
        MainSystem.GUIMgr.ShowPopupOkCancel(
            StringTable.GetFormat("TXT_SETTING_LANGUAGE_POPUP_DESC", GetLanguageNameString(lang)),
            () =>
            {
                // Must be set before the restart, because the restart is what applies it.
                StringTable.Language_ = lang;
                MainSystem.Restart();
            },
            Refresh_Lang,
            StringTable.Get("TXT_SETTING_LANGUAGE_POPUP_TITLE")
        );
    }

    protected override void HookEnabled() => Refresh_Lang();

    private void Refresh_Lang()
    {
        for (int i = 0; i < toggle_lang.Length; i++)
        {
            // Enum numbers start at 1 here: toggle 0 stands for language 1, toggle 2 for language
            // 3. OnClick_Lang uses the same shift.
            StringTable.enumLanguage lang = (StringTable.enumLanguage)(i + 1);
            toggle_lang[i].Obj.SetActive(StringTable.IsSupport(lang));
            toggle_lang[i].Set(lang == StringTable.Language_, false);
            toggle_lang[i].Transform.Find("label")?.Obj.Get<UILabel>().Write(GetLanguageNameString(lang));
        }
        table_lang.OrNone()?.Reposition();
    }
}
