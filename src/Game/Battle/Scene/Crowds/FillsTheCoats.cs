using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Now all the crabs are in the coats of one coat stand, which is buttoned up and denies it. Only a skill opens it, and out they fly, all at once.</summary>
internal sealed class FillsTheCoats : CrowdAct
{
    private const string CoatStand = "gw_005", Crab = "gw_001", Raincoats = "full_coats";
    private const float Tall = 1.7f, Costs = 0.75f, Sways = 0.012f, SwayPace = 3.2f, TicklesEvery = 3, OffersEvery = 1.5f;

    /// <summary>Some look out between the coats: so far round, so high and so large.</summary>
    private static readonly (float Turn, float High, float Size)[] Windows = [(20, 0.35f, 0.5f), (-55, 0.62f, 0.45f), (75, 0.78f, 0.42f), (-15, 1.0f, 0.4f), (150, 0.55f, 0.45f), (-140, 0.85f, 0.42f)];

    private const float Inside = 0.22f, Outside = 0.5f, PeekPace = 2.1f;
    private const float FliesFar = 2.1f, FliesHigh = 1.5f, FlySeconds = 0.75f, Between = 0.05f, Lies = 2.2f;

    private readonly List<CharacterState> crabs = [];
    private readonly List<SceneObject> peeking = [];
    private CharacterState stand = null!;
    private Vector3 middle;
    private bool wasShut, hasTickled;
    private float offersAt;

    public override float RoomAbove => 2.4f;

    protected override SceneObject? Goal => Beside(stand);

    protected override string Tip => "OpenTheCoats";

    protected override bool TakesBlows => false;

    protected override void Begin()
    {
        stand = Crowd.FirstOrDefault(static one => one.GetMobaName() == CoatStand) ?? Crowd[0];
        crabs.AddRange(Crowd.Where(one => one != stand));
        middle = Middle;
        foreach (var one in crabs)
        {
            Hide(one, true);
            Station(one, one.Object.Position);
        }

        stand.Object.LocalScale *= Tall;
        stand.hpBar.Alive()?.Object.Destroy(); // it only wants to be opened
        stand.hpBar = null;
        if (stand.GetComponent<ModelRenderer>() is { } body && Resources.Load<Model>("models/" + Raincoats) is { } looks)
            body.Model = looks; // the guest of this level is a coat stand, too, and another one
        foreach (var (turn, _, size) in Windows)
        {
            peeking.Add(Show(Crab, Vector3.Zero, size, stand.Object));
            peeking[^1].LocalAngles = new Vector3(0, turn, 0);
        }
    }

    protected override void Play(CharacterState hero)
    {
        if (!stand.IsStanding())
        {
            End();
            return;
        }

        if (Asks is not null && Time.Seconds >= offersAt)
        {
            offersAt = Time.Seconds + OffersEvery;
            FightTouch.OfferSkill(OffersEvery);
        }

        Station(stand, middle);
        stand.pm?.RotateTo(hero.Object.Position);
        stand.Lean(Maths.RightOf(Ahead), Sways * MathF.Sin(Time.Seconds * SwayPace));
        for (var n = 0; n < peeking.Count; n++)
        {
            var (turn, high, _) = Windows[n];
            var off = Maths.Lerp(Inside, Outside, Math.Clamp(0.5f + MathF.Sin(Time.Seconds * PeekPace + n * 2.3f), 0, 1));
            peeking[n].LocalPosition = Maths.Towards(turn, off) + Vector3.UnitY * high;
        }

        if (wasShut && stand.MagicShields <= 0)
            Open(hero);
        wasShut |= stand.MagicShields > 0;
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != stand)
            return;
        if (!wasShut)
            Open(hero);
        else if (WearsOut(one, hero))
            Tickle(hero);
        else if (Speaks(TicklesEvery))
            Say(one, "CoatsTickle");
    }

    /// <summary>Whoever taps on has one crab tickled out of it, and then it bursts with laughter: by then one has read what opens it at once.</summary>
    private void Tickle(CharacterState hero)
    {
        var crab = crabs[^1];
        if (hasTickled || crabs.Count <= LeastGetEven || !crab.IsStanding())
        {
            stand.MagicShields = 0; // nobody laughs so much with all buttons on
            return;
        }

        hasTickled = true;
        crabs.Remove(crab);
        peeking[^1].Destroy();
        peeking.RemoveAt(peeking.Count - 1);
        Reveal(crab);
        crab.Object.Position = stand.Object.Position;
        SendOff(crab, hero, Way(hero.Object.Position, middle, Ahead), lifted: Windows[^1].High);
    }

    protected override void OnEnd()
    {
        if (!IsDecided)
            crabs.ForEach(Reveal);
        if (stand != null)
            stand.Lean(Vector3.UnitZ, 0);
    }

    /// <summary>The crabs have something to settle, and the stand has had its joke.</summary>
    protected override void Finish(CharacterState hero)
    {
        const float says = 2;
        if (stand.IsStanding())
            Dismiss(stand, hero, says);
        base.Finish(hero);
    }

    private static void Reveal(CharacterState crab)
    {
        if (crab.IsStanding())
            Hide(crab, false);
    }

    private void Open(CharacterState hero)
    {
        Decide(FlySeconds + crabs.Count * Between + Lies);
        peeking.ForEach(static one => one.Destroy());
        peeking.Clear();
        stand.Lean(Vector3.UnitZ, 0);
        FightSounds.Tell("open", stand);
        ThirdCamera.Shake(2);
        Rolling.Startle(stand);
        for (var n = 0; n < crabs.Count; n++)
        {
            var (crab, way) = (crabs[n], Maths.Towards(360f * n / crabs.Count, FliesFar));
            if (!crab.IsStanding())
                continue;
            var isFirst = n == 0;
            Reveal(crab);
            crab.Object.Position = stand.Object.Position;
            Lofted.Begin(crab, way, FliesHigh, FlySeconds + n * Between, 1, () =>
            {
                Daze(crab, hero, Costs);
                Toppled.Begin(crab, Vector3.Normalize(way), Lies);
                if (isFirst)
                    Say(crab, "WarmInThere");
            });
        }

        stand.CallLater(() => Say(stand, "NowNoCrabs", 2.5f), FlySeconds + Lies);
    }
}
