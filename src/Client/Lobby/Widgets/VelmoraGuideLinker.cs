/*
 * Looks up the manifest's link for the number of the chosen page and opens it, or only logs an
 * error if there is none.
 */
using Orvick;

namespace RuneClash.Lobby;

/// <summary>Opens a page of the guide to the game.</summary>
public sealed class VelmoraGuideLinker : Component
{
    public VelmoraSDK.VelmoraGuidePages page;

    [TrellisEventHandler]
    public void OnClick()
    {
        if (MainSystem.Manifest_.velmora.FindLinkPage((int)page) is { } link)
            VelmoraSDK.ShowGameGuideWithPage(link.linkId, null);
        else
            Debug.LogErrorFormat("[Game Guide Link] {0}_page do not registed", page);
    }
}
