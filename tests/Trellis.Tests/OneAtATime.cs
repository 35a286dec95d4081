// The engine is static and exists only once in the process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
