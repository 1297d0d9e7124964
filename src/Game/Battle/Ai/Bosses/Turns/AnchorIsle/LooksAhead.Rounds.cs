using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The world is round, and she goes straight on: off the deck on one side, and back from the other, behind whoever plays. All of her way is red until she is through. Who has stepped aside has her stop before them,
// which what she has fished up doesn't: it flies on, takes her along, and there she lies with her back up.
// The last time ladies come along, one behind another, until the row is closed: before her nose is a back. Whoever pushes one, or her, has all of them fall, round the world, and on hers.
internal sealed partial class LooksAhead
{
    private const string Target = "back_target";
    private static readonly Vector3 OnBack = new(0, -0.1f, -0.4f), OnBackAsSheLies = new(0, -0.12f, -0.16f);

    /// <summary>What sits on her hat as she comes back.</summary>
    private static readonly (string Thing, float Size)[] Finds = [("travel_case", 1), ("lobster_pot", 1)];

    /// <summary>She goes round so often before the row closes; one sees her way for so long before, and she runs so fast.</summary>
    private const int Rounds = 2;
    private const float SetsOffIn = 1.3f, RoundPace = 9, LaneHalf = 0.75f, Meets = 0.9f, StepsOver = 4;

    /// <summary>She stops so far past whoever plays, and never so near to the rim. Beyond it she runs on for a moment, as one does who doesn't look down, and is under water after so much of her way: so long is that to the other side.</summary>
    private const float PastThem = 1.3f, Margin = 1.6f, NearMiddle = 0.7f, OnAir = 0.25f, Dives = 2, Sea = 6, Widest = 9;

    /// <summary>In the row they stand so close. Each falls so long, on the next one after so much of that, and through the sea it takes so many times as long.</summary>
    private const float Gap = 1.15f, FallSeconds = 0.35f, Next = 0.17f, Lean = 0.19f, HerosRoom = 1.3f, Flat = 0.23f, LiesSeconds = 0.9f, Stay = 0.5f;
    private const int ThroughTheSea = 4;

    /// <summary>One sees the row, and reads what there is to do, for so long before a blow or a step pushes one of it, from so near. Whoever pushes stands so far from her.</summary>
    private const float SeesIt = 1.2f, NearsRow = 0.2f, Touches = 0.85f;

    /// <summary>She falls so far on, and that costs her so much of all health. She lies there for no longer than this if blows do nothing more.</summary>
    private const float FallsOn = 0.8f, FallCosts = 0.04f, LiesAtLeast = 1.5f;

    /// <summary>The least that something costs her.</summary>
    private const float Least = 0.002f;

    private readonly List<(SceneObject Lady, float Ahead, float FallsAt)> row = [];
    private (Vector3 Rim, Vector3 Way, float Long) deck;
    private EffectBossWarn lane = null!;
    private SceneObject? find;
    private float at, stops, rivalAt, fallsFor, hitAt;
    private int rounds, finds;
    private bool isHit, hasClosed;

    /// <summary>The other one has got up, and is off.</summary>
    private bool IsOnHerWay { get; set; }

    public override (Vector3 Middle, float Far)? Circles => does is Does.SetsOff or Does.GoesRound or Does.SeesABack or Does.Falls && CharacterManager.Steered is { } hero ? ((Middle + hero.Object.Position) / 2, 1) : null;

    /// <summary>She is one of the row, and stands and falls in it, whoever is beside her.</summary>
    public override bool Carries(SceneObject who) => who == Guest.Object && does is (Does.SeesABack or Does.Falls);

    /// <summary>The other one goes straight on, too, to where both look now.</summary>
    private void Part()
    {
        var right = Maths.RightOf(IntoPicture);
        yaw = yawBefore = Maths.Bearing(Vector3.Dot(Ahead, right) < 0 ? -right : right);
        deck = DeckAt(rival!.Position);
        rivalAt = DeckTo(rival.Position);
        rival.Angles = new Vector3(0, yaw, 0);
        IsOnHerWay = true;
        Go(Does.Stands);
    }

    private void LetRivalLeave()
    {
        if (rival == null)
            return;
        rivalAt += Runs * Time.Delta;
        Put(rival, rivalAt);
        rival.GetComponent<ModelRenderer>()?.Play("run");
        if (rivalAt < deck.Long + Dives)
            return;
        rival.Destroy();
        rival = null;
    }

    private (Vector3 Rim, Vector3 Way, float Long) DeckAt(Vector3 place)
    {
        var (way, from) = (Ahead, Ground(place, 1, Middle));
        var behind = Navigation.Reaches(from, -way * Widest);
        return (from - way * behind, way, behind + Navigation.Reaches(from, way * Widest));
    }

    private float DeckTo(Vector3 place) => Vector3.Dot(place - deck.Rim, deck.Way);

    /// <summary>All of the deck is red, along the line on which the player's hero stands: she sets off before their nose, and comes from behind. The last time that line lies near the middle, wherever they are: there one sees all of the row.</summary>
    private void SetOff(CharacterState hero)
    {
        var isLast = rounds >= Rounds || HasOnlySliver;
        var here = hero.Object.Position;
        deck = DeckAt(isLast ? Maths.MoveTowards(Middle, here, NearMiddle) : here);
        (at, isHit) = (Math.Clamp(DeckTo(Guest.Object.Position), Math.Min(DeckTo(here) + PastThem, deck.Long), deck.Long), false);
        stops = deck.Long + Sea + (isLast ? DeckTo(Middle) : Math.Clamp(DeckTo(hero.Object.Position) + PastThem, Margin, deck.Long - Margin));
        if (isLast && row.Count == 0)
            CallTheRow();
        var seconds = (stops - at) / RoundPace;
        lane.Init(AISkillHandler.GetNode(RedLane)!, Guest, deck.Rim with { Y = Middle.Y }, SetsOffIn + seconds, yaw, size: new Vector2(LaneHalf, deck.Long));
        lane.Flies = seconds;
        lane.FillIn(SetsOffIn); // it stays red until she is through
        Say("StraightOn", SetsOffIn);
        FightSounds.Tell("gear-band", Guest);
        Go(Does.SetsOff);
    }

    /// <summary>As many as there is room for, before her and behind her.</summary>
    private void CallTheRow()
    {
        var stand = stops - deck.Long - Sea;
        for (var ahead = Gap * MathF.Floor((deck.Long - stand) / Gap); stand + ahead > 0; ahead -= Gap)
        {
            if (MathF.Abs(ahead) < Gap / 2)
                continue;
            var lady = Call(Place(-Dives));
            row.Add((lady, ahead, float.MaxValue));
            var sign = Show(Target, lady.Position, lady.LocalScale.X);
            Stuck.On(lady.GetComponent<ModelRenderer>()!, Bone.Chest, sign, OnBack);
            sign.SetParent(lady);
        }
    }

    private void GoRound(CharacterState hero)
    {
        StandBack();
        if (does == Does.SetsOff)
        {
            Guest.Object.Position = Maths.MoveTowards(Guest.Object.Position, Place(at), StepsOver * Time.Delta);
            if (Gone < SetsOffIn)
                return;
            FightSounds.Tell("rush", Guest);
            Go(Does.GoesRound);
        }

        if (does == Does.GoesRound)
        {
            at = Math.Min(stops, at + RoundPace * Time.Delta);
            Put(Guest.Object, Seen(at));
            if (finds <= rounds && finds < Finds.Length && at > deck.Long + Sea / 2)
                Find(Finds[finds++]);
            if (!isHit && lane.Meets(hero) && row.Select(static one => one.Lady).Prepend(Guest.Object).Any(one => !IsUnder(one) && Between(one.Position, hero.Object.Position) < Meets))
            {
                isHit = true;
                Slip(hero);
                SayNext("ParadeBump", WordsSeconds);
            }
        }

        foreach (var (lady, ahead, _) in row)
        {
            Put(lady, hasClosed || at + ahead > deck.Long + Sea / 2 ? Seen(at + ahead) : -Sea / 2);
            lady.Angles = new Vector3(0, yaw, 0);
            lady.GetComponent<ModelRenderer>()?.Play(does == Does.GoesRound ? "run" : "idle");
        }

        if (does == Does.SeesABack && Gone > SeesIt && IsWalkedInto(hero, NearestInRow(hero).Position, HerosRoom + NearsRow))
            PushOne(hero);
        else if (does == Does.SeesABack)
            KeepOffRow(hero, HerosRoom);
        else if (does == Does.GoesRound && at >= stops)
            Arrive();
    }

    /// <summary>One sees all of it, and nobody stands in the midst.</summary>
    private void KeepOffRow(CharacterState hero, float room)
    {
        var side = Maths.RightOf(deck.Way);
        var off = Vector3.Dot(hero.Object.Position - deck.Rim, side);
        if (MathF.Abs(off) < room)
            hero.pm!.Glide(side * (MathF.CopySign(1, off) * Math.Min(room - MathF.Abs(off), Runs * Time.Delta)));
    }

    private void Find((string Thing, float Size) what)
    {
        find.Alive()?.Destroy();
        find = Show(what.Thing, Guest.Object.Position, what.Size);
        Stuck.Atop(Guest, find);
    }

    private void Arrive()
    {
        if (row.Count > 0)
        {
            hasClosed = true;
            Say("SeesABack", 2 * WordsSeconds);
            Go(Does.SeesABack);
            return;
        }

        SayNext("NewLand", WordsSeconds);
        if (isHit)
        {
            Go(Does.Stands);
            return;
        }

        rounds++;
        FallOnHerFace();
    }

    private void FallOnHerFace()
    {
        to = Guest.Object.Position;
        if (find.Alive() is { } thing && Guest.GetComponent<ModelRenderer>() is { } body)
        {
            LooseThings.Throw(thing.GetComponent<ModelRenderer>()!.Model!, body.Face + Vector3.UnitY, thing.LocalScale.X, Ahead, RoundPace, OnTheirBacks);
            thing.Destroy();
        }

        CostPlainly(Math.Min(FallCosts, Math.Max(Least, Guest.hpPercent - Sliver)));
        FightSounds.Tell("shield-breaks", Guest);
        Bang.At(to, 3);
        Bang.KnockOver(Guest.Object, Ground(to + Ahead * FallsOn, 1, to));
        HangTarget(OnBackAsSheLies);
        Go(Does.LiesDown);
    }

    private void HangTarget(Vector3 at)
    {
        target.Alive()?.Destroy();
        target = PutOn(Target, Bone.Chest, at);
    }

    /// <summary>Where that is seen: past the rim, and through the sea, one comes from the other side.</summary>
    private float Seen(float along)
    {
        while (along > deck.Long + Sea / 2)
            along -= deck.Long + Sea;
        return along;
    }

    private Vector3 Place(float along)
    {
        var off = Math.Clamp(Math.Max(-along, along - deck.Long) / Dives, 0, 1);
        var sinks = Math.Max(0, off - OnAir) / (1 - OnAir);
        return deck.Rim + deck.Way * along - Vector3.UnitY * (sinks * sinks * (FieldSight.Below + ThirdCamera.HeightOf(Guest.Object)));
    }

    private bool IsUnder(SceneObject one) => one.Position.Y < Middle.Y - FieldSight.Below;

    private void Put(SceneObject one, float along)
    {
        var wasUnder = IsUnder(one);
        one.Position = Place(along);
        if (IsUnder(one) == wasUnder)
            return;
        CharacterState.Splash(one.Position with { Y = Middle.Y - FieldSight.Below });
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>Whoever of the row is nearest; until one stands beside her.</summary>
    private SceneObject? NextInRow => CharacterManager.Steered is { } hero && NearestInRow(hero) is var next && Between(next.Position, hero.Object.Position) > BesideHer ? next : null;

    /// <summary>Whoever it is: each of them falls if one pushes her.</summary>
    private SceneObject NearestInRow(CharacterState hero) => row.Select(static one => one.Lady).Append(Guest.Object).MinBy(one => Between(one.Position, hero.Object.Position))!;

    /// <summary>Each on the next, straight on: over the rim, through the sea, and from behind. She herself only rocks, and so pushes whoever stands before her.</summary>
    private void PushOne(CharacterState hero)
    {
        var pushed = NearestInRow(hero);
        if (Between(pushed.Position, hero.Object.Position) > (hero.IsShooter ? Shoots : Reach))
            return;
        hero.pm!.FastMove(Way(hero.Object.Position, pushed.Position, default) * Math.Max(0, Between(hero.Object.Position, pushed.Position) - Touches), false);
        hero.Does("pushes", pushed);
        if (pushed == Guest.Object)
            struckAt = Time.Seconds;
        var (begins, first, end) = (pushed == Guest.Object ? Gap : row.Find(one => one.Lady == pushed).Ahead, row.Min(static one => one.Ahead), row.Max(static one => one.Ahead));
        for (var n = 0; n < row.Count; n++)
            row[n] = row[n] with { FallsAt = FallsAfter(row[n].Ahead) };
        hitAt = FallsAfter(0);
        DeedLine.End(this, isDone: true); // one reads what one has done while the row begins to fall
        fallsFor = Math.Max(hitAt, row.Max(static one => one.FallsAt)) + FallSeconds + LiesSeconds;
        Go(Does.Falls);

        float FallsAfter(float ahead) => Next / Gap * (ahead > begins - Gap / 2 ? ahead - begins : end - begins + (1 + ThroughTheSea) * Gap + ahead - first);
    }

    private void Fall()
    {
        if (CharacterManager.Steered is { } hero)
            KeepOffRow(hero, Touches);
        foreach (var (lady, _, fallsAt) in row)
        {
            var (gone, before) = (Math.Clamp((Gone - fallsAt) / FallSeconds, 0, 1), Math.Clamp((Gone - Time.Delta - fallsAt) / FallSeconds, 0, 1));
            lady.Rotation = Maths.Turn(360 * Lean * gone * gone, Vector3.Cross(Vector3.UnitY, Ahead)) * Maths.LookRotation(Ahead, Vector3.UnitY);
            if (gone < 1 || before >= 1)
                continue;
            Rolling.Dust(lady.Position + Ahead);
            FightSounds.Tell("bump", Guest);
            CostPlainly(Math.Max(Least, (Guest.hpPercent - Sliver / 2) / row.Count));
        }

        var falls = Math.Clamp((Gone - hitAt) / FallSeconds, 0, 1);
        Mind.Roll(Ahead, Flat * falls * falls + Rocked);
        if (falls == 0 || Gone - Time.Delta > hitAt)
            return;
        if (CharacterManager.Steered is { } winner)
            Mind.Lose(Guest.hpPercent - Least, winner); // one sees that this is her end
        Mind.Crash(3);
        FightSounds.Say("big-one");
        Say("ParadeFallen", 2 * WordsSeconds);
    }
}
