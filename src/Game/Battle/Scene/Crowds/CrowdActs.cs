namespace Harbour.Game;

/// <summary>Which waves have something in mind, and who of them takes part. Each level has one idea, which its guest then uses.</summary>
internal static class CrowdActs
{
    private const string Figurehead = "gw_023", Sailor = "gw_052", Barrel = "gw_042", Anchor = "gw_020";

    /// <param name="wave">From 1 on, as they stand in <c>level_ideas.txt</c>.</param>
    public static (CrowdAct Act, string Who)? Of(int level, int wave) => (level, wave) switch
    {
        (209, 1 or 3) => (new StandsInARow(), Figurehead),
        (211, 3 or 4) => (new PullsARope(), Sailor),
        (215, 1 or 3) => (new WantsAHug(), Barrel),
        (217, 1 or 3) => (new HoldsHands(isHidden: wave == 3), Anchor),
        _ => null,
    };
}
