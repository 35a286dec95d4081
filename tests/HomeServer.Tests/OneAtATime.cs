// The rules have one set of tables for the whole program, and each server loads them anew.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
