/*
 * Hands each change in the ledger to the feature that it concerns, along with the ledger's own
 * turn, and tells the player of opened functions and new things.
 */
namespace Harbour.Server;

// What features make of what is given and paid.
internal sealed partial class Ledger
{
    /// <summary>
    /// True means that a feature took the thing; for any other kind nothing happens here. Stables
    /// aren't told the count.
    /// </summary>
    private partial bool Welcome(int thing, long count)
    {
        switch (Thing.KindOf(thing))
        {
            case Thing.HeroCards:
                Heroes.Welcome(turn, thing, count);
                return true;
            case Thing.Pets:
                PetYard.Welcome(turn, thing, count);
                return true;
            case Thing.Mounts:
                Stables.Welcome(turn, thing);
                return true;
            default:
                return false;
        }
    }

    private partial void NoteDiamonds(long by)
    {
        // Payments come as negative numbers: -30 is spent as 30. Zero goes the same way, as 0.
        if (by > 0)
            Vip.Earn(turn, by);
        else
            TopUps.Spend(turn, -by);
    }

    private partial void SendOn(int thing, long count) => Post.Forward(turn, thing, count);

    private partial void AddVip(Body totals) => Vip.Write(turn, totals);

    private partial void TellOfOpened(int level)
    {
        // Null or an empty list sends no message.
        if (Functions.OpenedSince(turn, level) is { Length: > 0 } opened)
            turn.Tell(Say.Opened, new Body { ["ret"] = 0, ["nList"] = opened });
    }

    private partial void LightBadges(IReadOnlySet<int> things)
    {
        // Adds to the news already held, while the bag's entry below names only this call's
        // things.
        turn.Of<News>().Things.UnionWith(things);
        turn.Tell(Say.Badges, Badges.Tell(turn, new Body { [$"{Badges.Bag}"] = Badges.NewThings(things) }));
    }
}
