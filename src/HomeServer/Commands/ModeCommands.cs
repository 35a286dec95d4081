using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class ModeCommands
{
    public static Response List(Call call, ModeListRequest request) => new ModeListResponse { modeList = [] };
}
