// The battle logic has one set of tables for the whole process, and each server loads them again.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
