namespace Harbour.Game;

/// <summary>What a task asks for, by its row's "require_type".</summary>
public static class TaskKind
{
    public const int Talk = 1, Level = 2, Gather = 3, Kill = 6, Drops = 7, Items = 8, UseItem = 9,
        Dig = 12, Jigsaw = 13, Mend = 14, Fish = 15, Fireworks = 16, Light = 17, PutOut = 18;
}
