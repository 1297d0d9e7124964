using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The ground that a guest marks in an act: what lies where, whom it meets, what that costs, and when he is tender.
public partial class Boss_AI
{
    /// <summary>Whom a mark has struck has so long to get away, counted from when they can move: beside him all lanes lie over each other.</summary>
    private const float Mercy = 1;

    /// <summary>Marks that come down within so many seconds are one blow.</summary>
    private const float Together = 0.1f;

    /// <summary>Where acts are lessons each is met, however hard one strikes: until its marks have come down he bears blows with a thick skin, for so long at most.</summary>
    private const long ThickSkin = 306000020;
    private const float Skin = 0.15f, SkinSeconds = 8;

    /// <summary>Whoever keeps so far away there has a second mark to leave, where they have gone from the first: nobody is out of it all.</summary>
    private const float KeepsAway = 2.5f;
    private static readonly BossActNode.Mark SecondMark = new(After: 1.2f, Blow: 306000041, BossActNode.Around.HeroNow, Count: 1, Far: 0, Turn: 0, Wide: 0.8f);

    /// <summary>On Anchor Isle one after the other: who strikes from afar has to keep moving.</summary>
    private static readonly BossActNode.Mark[] FarOnes = [SecondMark, SecondMark with { After = 2.3f, Wide = 1.2f }];

    /// <summary>From 1-3 to the end of the second chapter he is after whoever plays, near or far: his own figure is hardly down when the next ones come, each where they are by then and larger. A long figure has one, and where something is guarded each has.</summary>
    private static readonly BossActNode.Mark[] After = [SecondMark with { Wide = 1 }, SecondMark with { After = 2.2f, Wide = 1.6f }];
    private const float LongFigure = 1.5f;

    /// <summary>To whoever shoots he comes himself in place of the last of them: it is large, and lies there longer.</summary>
    private static readonly BossActNode.Mark OwnLeap = SecondMark with { Blow = 306000042, Wide = 2.8f, Comes = High };

    /// <summary>
    /// Between two tricks he fights in earnest, in a round: his figure goes so much faster, then he runs through where one stands, and has hardly stopped when he leaps. Whoever has left all
    /// of it finds him out of breath, all others on his feet. Beside a ward marks follow instead, as ever.
    /// </summary>
    private static readonly BossActNode.Mark[] Charges =
    [
        new(After: 1.2f, Blow: 306000043, BossActNode.Around.GuestAhead, Count: 1, Far: 0, Turn: 0, Wide: 0.9f, Long: 6, Comes: Flat), SecondMark with { After = 3.1f, Wide = 2.1f, Comes = High },
    ];
    private const float Faster = 0.75f, HasRun = 1.9f;

    /// <summary>One can strike him all the while, but what that is worth waits for his end of breath.</summary>
    private const float InEarnest = 0.5f;

    /// <summary>From 1-5 on whoever stands on one mark after the other pays at least this share of all health for the third, and twice as much for each one after it, until a row has been left.</summary>
    private const float Stubborn = 0.06f;

    /// <summary>A mark or two are a lesson there: who stands on the next ones, too, pays twice and at most so many times as much, until a row has been left. In 1-5, the first such fight, it stays at twice.</summary>
    private static int MostStubborn => StoryRules.ExplainsFirstTimes ? 2 : 3;

    /// <summary>A lane shows its blow once a pace; nobody in his hall is further away than this.</summary>
    private const float BetweenBlows = 1, Hall = 15;

    /// <summary>What shows where to go lies on the floor of a guest's own.</summary>
    private const float OverFloor = 0.1f;

    /// <summary>What comes down on a mark is so large, as a share of it.</summary>
    private const float Fills = 0.8f;

    private readonly List<Collider> around = [];
    private readonly List<EffectBossWarn> marks = [];
    private readonly Dictionary<CharacterState, float> struck = [];
    private SceneObject? ground;
    private BossActNode? row;
    private float rowSince, marksEnd, takes, metPlayerAt = float.MinValue;

    /// <summary>What marks cost the player's hero just now, of what they cost at first.</summary>
    private int Price => Math.Clamp(metInRow, 1, MostStubborn);

    /// <summary>How many marks have met the player since a row was left.</summary>
    private int metInRow;

    /// <summary>One of his own warnings shows: nobody has to heed two at once.</summary>
    private bool IsWarning => Object.GetComponents<EffectBossWarn>().Exists(static warning => !warning.IsFree);

    /// <summary>Nobody gets away in ice or while they reel: their time to leave begins when that ends.</summary>
    private void SpareTheHeld()
    {
        foreach (var (foe, since) in struck.ToList())
        {
            if (Time.Seconds >= since + Mercy)
                struck.Remove(foe);
            else if (foe != null && !GameLibrary.CanControlSwitch(foe.pm))
                struck[foe] = Time.Seconds;
        }
    }

    /// <summary>Until an act's marks have come down he hardly minds blows; then he is tender.</summary>
    private void Brace()
    {
        thisCs.AddStatesOf(ThickSkin, thisCs);
        thisCs.Braced = Skin;
        CancelCalls(Relax);
        CallLater(Relax, SkinSeconds);
        FirstTimes.Tell("BracedNow", () => thisCs.Braced != 1);
    }

    private void Relax() => thisCs.Braced = 1;

    /// <summary>Marks the ground, some of it a little later. Meanwhile he only strikes.</summary>
    /// <param name="from">Whence, if it isn't he who does it.</param>
    /// <param name="yaw">Which way they are turned, if not anyhow.</param>
    internal void LayMarks(BossActNode act, Vector3? from = null, float? yaw = null)
    {
        var (middle, turn, last) = (from ?? Object.Position, yaw ?? Chance.Range(0, 360), 0f);
        var (hero, ahead) = Aimed(middle);
        var isFar = Vector3.Distance(hero, middle) > KeepsAway;
        (row, rowSince) = (act, Time.Seconds);
        foreach (var mark in Figure(act).Concat(IsAway || !CharacterManager.IsSteered ? [] : Following(act, isFar)))
        {
            if (AISkillHandler.GetNode(mark.Blow) is not { } blow)
                continue;
            last = MathF.Max(last, mark.After + blow.warn_time);
            CallLater(() =>
            {
                if (mark.Comes > 0)
                    middle = Object.Position;
                if (mark.Comes > 0 || mark.Around == BossActNode.Around.HeroNow)
                    (hero, ahead) = Aimed(middle);
                var (place, way) = mark.Around switch
                {
                    BossActNode.Around.GuestAhead => (middle, ahead),
                    BossActNode.Around.Hero or BossActNode.Around.HeroNow => (hero, ahead),
                    BossActNode.Around.Floor => (MiddleOfFloor, 0),
                    _ => (middle, turn),
                };
                Lay(mark, blow, place, way + mark.Turn);
                if (mark.Comes > 0 && !thisCs.isDie)
                    ComeAlong(mark.Comes, 0, End(mark, middle, ahead, hero), blow.warn_time);
            }, mark.After);
        }

        if (act.leaps > 0 && Figure(act).FirstOrDefault() is var first && AISkillHandler.GetNode(first.Blow) is { } own)
            ComeAlong(act.leaps, act.rolls, End(first, middle, ahead, hero), first.After + own.warn_time);
        if (act.lays is { Length: > 0 } cloth)
            Lay(cloth, middle, turn, last);
        marksEnd = Time.Seconds + last;
        partShownAt = act == part ? marksEnd : partShownAt;
        quietUntil = marksEnd + (!HasFloor ? BetweenMarks : IsSummit ? Maths.Lerp(ShortBreath, LongBreath, thisCs.hpPercent) : LongBreath);
        hasToStep = HasFloor;
        if (act.isRound)
            thisCs.Braced = InEarnest;
        if (thisCs.Braced < 1)
        {
            CancelCalls(Relax);
            CallLater(Relax, last + Together);
        }

        // In the long breath he only strikes.
        aiSkillHandler.Hold(quietUntil - Time.Seconds);
    }

    /// <summary>Where he gets to who goes along with a mark.</summary>
    private static Vector3 End(BossActNode.Mark mark, Vector3 middle, float ahead, Vector3 hero) =>
        mark.Around is BossActNode.Around.GuestAhead ? middle + Vector3.Transform(Vector3.UnitZ * mark.Long, Maths.Turn(ahead + mark.Turn, Vector3.UnitY)) : hero;

    private static IEnumerable<BossActNode.Mark> Figure(BossActNode act) => act.isRound ? act.marks.Select(static mark => mark with { After = mark.After * Faster }) : act.marks;

    /// <summary>What comes after his figure, where the player is by then.</summary>
    private IEnumerable<BossActNode.Mark> Following(BossActNode act, bool isFar)
    {
        if (!StoryRules.GuestsAreAfterOne)
            return thisCs.Toll == 0 || !isFar ? [] : StoryRules.GuestsBowlOver ? FarOnes : [SecondMark];
        if (act.isRound && !HasWard)
        {
            var (ends, comes) = (Figure(act).Max(static mark => mark.After), act.leaps > 0); // who comes along with his figure only leaps after it
            return Charges.Skip(comes ? 1 : 0).Select(mark => mark with { After = comes ? ends + HasRun : ends + mark.After });
        }

        var leapsAtOne = CharacterManager.Steered is { IsShooter: true } && !HasWard && !IsSummit && act.leaps == 0;
        var figure = act.marks.Select(static mark => mark.After).DefaultIfEmpty().Max();
        var count = thisCs.Toll == 0 && !isFar && !leapsAtOne ? 0 : thisCs.Toll == 0 || figure >= LongFigure || HasWard ? 1 : After.Length;
        return After.Take(count).Select((mark, n) => (leapsAtOne && n == count - 1 ? OwnLeap : mark) with { After = mark.After + figure });
    }

    /// <summary>Something lies there that says where to go.</summary>
    private void Lay(string thing, Vector3 place, float yaw, float seconds)
    {
        var made = new SceneObject(thing, Object.Parent) { Position = place + Vector3.UnitY * OverFloor, Angles = new Vector3(0, yaw, 0) };
        made.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + thing);
        made.Destroy(seconds);
    }

    /// <summary>Where the player's hero stands, and the way there.</summary>
    private (Vector3 Place, float Yaw) Aimed(Vector3 from)
    {
        var place = (CharacterManager.playerCS.Alive() ?? targetCs.Alive())?.Object.Position ?? from + Object.Forward;
        return (place, MathF.Atan2(place.X - from.X, place.Z - from.Z) / Maths.Radians);
    }

    private void Lay(BossActNode.Mark mark, SkillNode blow, Vector3 middle, float turn)
    {
        if (thisCs.isDie)
            return;
        if (mark.Around == BossActNode.Around.Foes)
        {
            foreach (var foe in FindFoes())
                Warn(blow, foe.Object.Position, turn + mark.Yaw, mark);
            return;
        }

        for (var i = 0; i < mark.Count; i++)
        {
            var yaw = turn + i * 360f / mark.Count;
            Warn(blow, middle + Vector3.Transform(Vector3.UnitZ * mark.Far, Maths.Turn(yaw, Vector3.UnitY)), yaw + mark.Yaw, mark);
        }
    }

    private void Warn(SkillNode blow, Vector3 place, float yaw, BossActNode.Mark shape)
    {
        ground = ground.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip);
        var mark = marks.Find(static mark => mark.IsFree);
        if (mark == null)
            marks.Add(mark = ground.AddComponent<EffectBossWarn>());
        var before = thisCs.ThrowBossWarn;
        mark.Init(blow, thisCs, place, null, yaw, lands => Fall(blow, lands), shape.Wide > 0 ? new Vector2(shape.Wide, shape.Long) : null);
        thisCs.ThrowBossWarn = before;
        if (row?.drops is { Length: > 0 } thing && shape is { Wide: > 0, Comes: 0 } && Object.Parent is { } hall)
            CallLater(() => Falling.Begin(hall, thing, shape.Wide * Fills, place), blow.warn_time - Falling.Seconds);
    }

    /// <summary>The blow strikes whoever still stands on its mark, unless another has just done so. What it costs him he pays a moment later.</summary>
    private void Fall(SkillNode blow, EffectBossWarn mark)
    {
        var (from, way) = mark.Middle;
        var length = way.Length();
        for (var at = length > 0 ? BetweenBlows / 2 : 0; at <= length; at += BetweenBlows)
            EffectPool.Instance.Show($"Effect/Prefabs/monster/{thisCs.GetMobaName()}/act", length > 0 ? from + way * (at / length) : from, LookSeconds);
        // Marks that land together are one sound.
        AudioController.Instance.PlayMusic(0, UnitSound, thisCs.GetMobaName() + "/Boom", thisCs, true);
        var hasMetPlayer = false;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, thisCs);
        worth!.skill_Damage = blow.GetSkillBattleValue(thisCs.CharData!);
        foreach (var foe in FindFoes())
        {
            if (!mark.Covers(foe.Object.Position) || struck.TryGetValue(foe, out var since) && Time.Seconds < since + Mercy)
                continue;
            struck[foe] = Time.Seconds;
            hasMetPlayer |= foe == CharacterManager.Steered;
            var share = takes * Price * (StoryRules.MarksAreSteep ? Steep : 1);
            if (thisCs.Toll > 0 && StoryRules.HasToHold && foe == CharacterManager.Steered)
                share = Stubborn * Math.Clamp(metInRow - 1, 0, 2);
            var least = share * foe.maxHp;
            foe.HitForAtLeast(foe.IsMainHero ? (int)least : 0, blow, thisCs, worth);
        }

        if (!hasMetPlayer && StoryRules.GuestsBowlOver && CharacterManager.Steered is { } steered)
            Tumble.OnMark(sumMonster, steered, mark);
        if (hasMetPlayer)
        {
            metPlayerAt = Time.Seconds;
            if (StoryRules.ActsAreLessons)
                metInRow++;
        }

        CallLater(() => Open(blow, worth), Together);
    }

    /// <summary>Now he is tender: where acts are lessons only when all marks of a row are down, and if the last ones haven't met the player.</summary>
    private void Open(SkillNode blow, CharacterData worth)
    {
        if (thisCs.isDie || StoryRules.ActsAreLessons && Time.Seconds < MathF.Max(marksEnd, metPlayerAt + 2 * Together))
            return;
        if (row is { isRound: true } && metPlayerAt > rowSince)
            return;
        metInRow = 0;
        Relax();
        thisCs.AddBuffManager(blow, thisCs, worth);
    }

    private List<CharacterState> FindFoes()
    {
        Physics.OverlapSphere(Object.Position, Hall, GameLibrary.GetAllLayer, around);
        return [.. around.Select(static body => body.GetComponent<CharacterState>()).OfType<CharacterState>()
            .Where(unit => !unit.isDie && unit.groupIndex != thisCs.groupIndex).Distinct()];
    }
}
