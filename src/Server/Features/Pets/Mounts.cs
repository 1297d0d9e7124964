/*
 * Keeps which mounts a player owns, which one is chosen and whether it is being ridden, and
 * answers the game's requests about them. A mount arrives as a thing, whose item row names the
 * mount that is stored. Choosing a mount sets both the choice and the riding state, leaving it
 * clears both, and the ride switch changes only the riding state. Login reports the two
 * separately, so a chosen mount survives getting off.
 */
namespace Harbour.Server;

/// <summary>The mounts of a player.</summary>
internal sealed class Stables : ISaved
{
    public static string Name => "mounts";

    public List<int> Owned { get; set; } = [];

    /// <summary>The one that the player rides when they ride; 0 for none.</summary>
    public int Used { get; set; }

    public bool IsRiding { get; set; }

    /// <summary>Whether the player has the mount that a thing becomes.</summary>
    public static bool Has(Turn turn, int thing) => turn.Of<Stables>().Owned.Contains(MountOf(turn, thing));

    /// <summary>A mount joins the player.</summary>
    public static void Welcome(Turn turn, int thing)
    {
        // A second thing that leads to the same mount adds nothing and sends no message, so Owned
        // keeps each number once.
        if (Has(turn, thing))
            return;
        var mount = MountOf(turn, thing);
        turn.Of<Stables>().Owned.Add(mount);
        turn.Tell(Say.NewMounts, new Body { ["ret"] = 0, ["types"] = Mounts.Mount,
            ["item"] = new[] { new Body { ["id"] = mount } } });
    }

    private static int MountOf(Turn turn, int thing) => turn.Tables.Row<Ticket>("item", thing).TargetId;

    private sealed record Ticket(int TargetId);
}

/// <summary>Riding, and the pet that comes along.</summary>
internal sealed class Mounts : Feature
{
    private const int Pet = 1;
    public const int Mount = 2;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Mounts, static call =>
        {
            var kind = call.Asked.Int("arg1");
            call.Reply["types"] = kind;
            // Any kind other than Mount gets an empty list here, not a refusal as in KindOf.
            call.Reply["item"] = call.Of<Stables>().Owned.Where(_ => kind == Mount).Select(static id => new Body { ["id"] = id })
                .ToArray();
        });
        on.Message(Ask.Ride, Ride);
        on.Message(Ask.UseMount, static call =>
        {
            var (stables, mount) = (call.Of<Stables>(), call.Asked.Int("arg2"));
            // Pet passes KindOf but is refused here, since only mounts can be chosen.
            if (KindOf(call) != Mount || !stables.Owned.Contains(mount))
                throw new Refusal("not_yours");
            // A level equal to NeedLv is enough. Ride doesn't check it again.
            if (call.Tables.Row<MountRow>("mount", mount).NeedLv > call.Ledger.Level)
                throw new Refusal("level_too_low");
            (stables.Used, stables.IsRiding) = (mount, true);
            (call.Reply["types"], call.Reply["petId"]) = (Mount, mount);
        });
        on.Message(Ask.LeaveMount, static call => (call.Of<Stables>().Used, call.Of<Stables>().IsRiding) = (0, false));
    }

    public override void Login(Turn turn, Body record)
    {
        var stables = turn.Of<Stables>();
        record["defMountsId"] = stables.Used;
        // With mount 7 chosen but not ridden, defMountsId is 7 and mountsId is 0.
        record["mountsId"] = stables.IsRiding ? stables.Used : 0;
    }

    private static int KindOf(Call call)
    {
        var kind = call.Asked.Int("arg1");
        return kind is Pet or Mount ? kind : throw new Refusal("wrong_choice");
    }

    private static void Ride(Call call)
    {
        var (kind, isOn) = (KindOf(call), call.Asked.Int("arg3") == 1);
        call.Reply["types"] = kind;
        if (kind == Mount)
        {
            var stables = call.Of<Stables>();
            // Getting on needs a chosen mount, which keeps IsRiding from being true while Used is
            // 0. Getting off is accepted even without one.
            if (isOn && stables.Used == 0)
                throw new Refusal("not_yours");
            stables.IsRiding = isOn;
            (call.Reply["status"], call.Reply["petId"]) = (isOn ? 1 : 0, stables.Used);
            return;
        }

        // The game sends the pet away when another hero takes over. It comes back to them.
        call.Reply["status"] = 0;
        var yard = call.Of<PetYard>();
        // For a pet arg3 has no effect: the reply says 0, and the later message says 1 only if the
        // yard keeps a pet under Leader.
        if (yard.Kept.GetValueOrDefault(yard.Leader) is { } leader)
            call.TellAfterwards(Say.PetShown, new Body { ["ret"] = 0, ["types"] = Pet, ["status"] = 1, ["petId"] = leader.Kind });
    }

    private sealed record MountRow(int NeedLv);
}
