using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What his whole fight was about he throws now: toast, or cake. On its way it turns golden: whoever strikes it then sends it back into his face, which takes a piece of his bar at once, and whoever steps aside is safe, too.</summary>
internal sealed class Pelts(Boss_AI mind, CharacterState guest, BossActNode act, string thing) : TakesHisStand(mind, guest, act)
{
    /// <summary>From this part of its way on it is golden. It flies so high, turning, and goes back so fast.</summary>
    private const float GoldenFrom = 0.4f, High = 0.4f, Spins = 540, BackSeconds = 0.22f, Size = 1.7f, Breast = 0.9f;

    /// <summary>Each is larger than the last by this share. Whoever has pressed for so long holds the key.</summary>
    private const float Larger = 0.3f, Holds = 0.4f;

    /// <summary>So long he has it in his face.</summary>
    private const float Sticks = 1.2f;

    /// <summary>It comes to the weapon, so far before them, and meets it as the blow lands, which may have to wait for another so long: nothing turns round in the air by itself.</summary>
    private const float MeetsWithin = 0.3f, WaitsFor = 0.7f, AtWeapon = 0.75f, WeaponHigh = 0.4f;

    private readonly List<Throw> thrown = [];
    private float pressedAt = FightTouch.PressedAt;
    private int toCome, thrownYet, flyBack, met;

    public override IEnumerable<SceneObject> Watched => thrown.Select(static one => one.Thing);

    public override bool? WantsBlow => IsNow ? true : null;

    public override bool KeepsHisThings => true;

    public override bool IsAboutRed => thrown.Count > 0;

    public override bool StaysOnRed => thrown.Count > 0;

    /// <summary>One reads it while he draws himself up: once it flies there is no time.</summary>
    protected override string? Tip => HasMetHim || Next?.marks.Any(IsThrown) == true ? "TurnPelts" : base.Tip;

    protected override string? Cry => IsHeld && thrown.Count > 0 ? "LetGoOfIt" : IsNow ? "CallNow" : null;

    /// <summary>Each wants a press of its own.</summary>
    private static bool IsHeld => FightTouch.HeldFor > Holds;

    /// <summary>Nobody calls whoever has stepped aside.</summary>
    private bool IsNow => thrown.Exists(static one => one.IsGolden && one.MeetsAt == null && CharacterManager.Steered is { } hero && one.Mark.Alive()?.Covers(hero.Object.Position) != false);

    protected override bool IsOnItsWayBack => flyBack > 0 || thrown.Exists(static one => one.MeetsAt != null);

    protected override bool HasMetHim => met > 0;

    private static bool IsThrown(BossActNode.Mark mark) => mark.Comes == 0;

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        (toCome, met) = (exchange.marks.Length, 0);
        foreach (var one in exchange.marks.Where(IsThrown))
        {
            AsItShows(one, seconds =>
            {
                var to = hero.Object.Position;
                var mark = MarkAt(to);
                mark.Alive()?.Invite();
                toCome--;
                Pose("attack", isQuick: true);
                thrown.Add(new Throw(Show(thing, Guest.Object.Position, Size * (1 + Larger * thrownYet++)), Guest.Object.Position + Vector3.UnitY * Breast, to, Since, seconds, mark));
            });
        }
    }

    protected override void Threaten(CharacterState hero)
    {
        var isBlow = StrikesAnew(hero) && hero.mCurSkillStatus >= SkillStatus.skill1 || FightTouch.PressedAt != pressedAt && !IsHeld;
        pressedAt = FightTouch.PressedAt;
        if (isBlow && thrown.Find(static one => one.IsGolden && one.MeetsAt == null) is { } golden)
        {
            golden.Mark.Alive()?.Cancel();
            (golden.From, golden.Since, golden.MeetsAt) = (golden.Thing.Position, Since, Since + MeetsWithin);
        }

        foreach (var one in thrown.ToArray())
        {
            if (one.MeetsAt is { } meets)
                MeetWeapon(hero, one, meets);
            else
                Fly(one);
        }
    }

    private void Fly(Throw one)
    {
        var gone = (Since - one.Since) / one.Seconds;
        (one.Thing.Position, one.Thing.Angles) = (Maths.Arc(one.From, one.To + Vector3.UnitY * (Breast * (1 - gone)), High, Math.Min(1, gone)), new Vector3(Spins * gone, 0, 0));
        if (gone >= GoldenFrom && !one.IsGolden)
        {
            one.IsGolden = true;
            Toasts.Gild(one.Thing);
            FightSounds.Tell("bells", Guest);
        }

        if (gone < 1)
            return;
        thrown.Remove(one);
        Rolling.Dust(one.To);
        one.Thing.Destroy();
    }

    protected override void Settle()
    {
        thrown.ForEach(static one => one.Thing.Alive()?.Destroy());
        thrown.Clear();
    }

    /// <summary>What has just been marked there.</summary>
    private static EffectBossWarn? MarkAt(Vector3 place)
    {
        EffectBossWarn? latest = null;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (!mark.IsFree && mark.Covers(place))
                latest = mark;
        }

        return latest;
    }

    private void MeetWeapon(CharacterState hero, Throw one, float meets)
    {
        var soon = hero.LandsWithin(MeetsWithin);
        one.IsSwung |= soon < MeetsWithin;
        one.MeetsAt = meets = one.IsSwung ? MathF.Min(meets, Since + soon) : MathF.Min(one.Since + WaitsFor, Since + MeetsWithin);
        var place = hero.Object.Position + Way(hero.Object.Position, Guest.Object.Position, IntoPicture) * AtWeapon + Vector3.UnitY * WeaponHigh;
        var gone = Math.Clamp((Since - one.Since) / Math.Max(Time.Delta, meets - one.Since), 0, 1);
        (one.Thing.Position, one.Thing.Angles) = (Vector3.Lerp(one.From, place, gone), new Vector3(360 * gone, 0, 0));
        if (Since >= meets)
            SendBack(hero, one);
    }

    private void SendBack(CharacterState hero, Throw one)
    {
        thrown.Remove(one);
        hero.Object.FaceTo(Guest.Object.Position);
        Bang.SendBack(hero, one.Thing.Position, 2);
        flyBack++;
        var back = one.Thing;
        Tossed.Begin(back, () => Guest.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(Guest.Object) * Breast, Breast, BackSeconds, 1, () =>
        {
            flyBack--;
            if (Guest.isDie)
            {
                back.Destroy();
                return;
            }

            met++;
            Stuck.On(Guest, Bone.Head, back, Toasts.OnFace);
            back.Destroy(Sticks);
            Mind.Break(Wreck.Splat);
            CostPlainly((Guest.hpPercent - LeftByBlows) / (1 + toCome + thrown.Count));
            if (thrown.Count == 0 && toCome == 0)
                Mind.EndMarks(); // nobody waits for what they have answered
        });
    }

    private sealed class Throw(SceneObject thing, Vector3 from, Vector3 to, float since, float seconds, EffectBossWarn? mark)
    {
        public SceneObject Thing => thing;

        public Vector3 From { get; set; } = from;

        public Vector3 To => to;

        public float Since { get; set; } = since;

        public float Seconds => seconds;

        public EffectBossWarn? Mark => mark;

        public bool IsGolden { get; set; }

        /// <summary>It has been struck, and is on its way to the weapon.</summary>
        public float? MeetsAt { get; set; }

        /// <summary>The blow for it has begun.</summary>
        public bool IsSwung { get; set; }
    }
}
