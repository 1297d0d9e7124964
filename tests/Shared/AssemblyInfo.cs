// The clock, the world and the game's statics are one a process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
