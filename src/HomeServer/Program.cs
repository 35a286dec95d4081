using System;

namespace RuneClash.HomeServer;

internal static class Program
{
    private static int Main()
    {
        Console.Error.WriteLine("The home server does not serve yet.");
        return 1;
    }
}
