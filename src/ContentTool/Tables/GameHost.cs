namespace RuneClash.ContentTool.Tables;

/// <summary>Starts the battle logic with the content as authors wrote it, together with the tables that the tool completes.</summary>
public static class GameHost
{
    public static PlainHost Start(string? contentFolder = null)
    {
        PlainHost host = PlainHost.Install(contentFolder ?? ContentFolder.FindRepositoryFolder("content"));
        foreach (
            (string name, string text) in GameTables.Complete(
                name => host.Folder.ReadText($"logics/table/{name}.csv"),
                model => host.Folder.ReadText($"logics/unit/{model}_signal.json")
            )
        )
            host.Resources.Overrides[host.Resources.GetTablePath(Enum.Parse<TableType>(name))] = text;
        host.LoadTables();
        return host;
    }
}
