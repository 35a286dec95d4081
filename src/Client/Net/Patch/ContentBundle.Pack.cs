namespace RuneClash.Net;

// The engine finds what is in it.
public sealed partial class ContentBundle : IFilePack { }
