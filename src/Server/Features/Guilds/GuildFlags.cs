namespace Harbour.Server;

/// <summary>What waits for the player in their guild: points on its door in town, and on the doors inside.</summary>
internal static class GuildFlags
{
    private const int Door = 30000000, Page = 30010000, Applicants = 30010100, Envelope = 30020000, Tree = 30030000;

    public static void Tell(Turn turn)
    {
        foreach (var (flag, isLit) in Of(turn))
            turn.Tell(Say.RedFlag, new Body { ["label_id"] = flag, ["label_change"] = isLit ? 1 : 0 });
    }

    /// <summary>Each with whether it is lit.</summary>
    public static (int Flag, bool IsLit)[] Of(Turn turn)
    {
        var mine = Guilds.Mine(turn);
        var isSomebody = mine is var (_, house) && house.Applicants.Count > 0
            && Posts.May(house.Members[turn.Player].Post, GuildRight.Admit);
        var (isEnvelope, isRipe) = (mine != null && Envelopes.IsWaiting(turn), mine != null && FruitTree.IsRipe(turn));
        return
        [
            (Page, isSomebody || isEnvelope), (Applicants, isSomebody), (Envelope, isEnvelope), (Tree, isRipe),
            (Door, isSomebody || isEnvelope || isRipe),
        ];
    }
}
