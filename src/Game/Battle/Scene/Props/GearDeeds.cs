using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player has chosen from a tray does something of its own when they fight in its way: it is worn by whoever is steered, and auto gets nothing for it.
/// </summary>
public sealed class GearDeeds(HeroTeamScene scene)
{
    private const float Twice = 2, Triple = 3, HalfAgain = 1.5f;

    /// <summary>Skills that follow each other within so many seconds are one go.</summary>
    private const float InOneGo = 4;

    /// <summary>Whom a mark has struck so shortly before hasn't left it in time; and what a blow meets so shortly after each other is one stroke.</summary>
    private const float JustNow = 0.3f;

    private const float Drink = 0.08f, Gulp = 0.3f, Sip = 0.03f, Low = 0.3f, Afloat = 0.35f, Sooner = 1;
    private const int GreatSkill = 4, Slices = 3, FirstSkill = 1, Dazzling = 3;
    private const float Around = 2.2f, Splashes = 3, Beside = 3.5f, InSight = 5;

    /// <summary>Whoever is so near to a hero who runs is run over, and then has a rest from that.</summary>
    private const float Touching = 1.2f, SetOff = 0.25f, Wary = 4;

    /// <summary>A guest is a whole crowd: each such part of his bar counts as one who has fallen, and so often he feels what would throw, stop or pass on to others, as two blows more.</summary>
    private const int PartsOfGuest = 8;
    private const float Firm = 6;

    /// <summary>Each blow on the same one adds so much, up to so many of them, if the last wasn't so long ago.</summary>
    private const float Stubborn = 0.1f, Grudge = 4;
    private const int MostStrokes = 8;

    /// <summary>What splashes, stings and pops strikes with so much of a plain blow.</summary>
    private const float Splash = 2, Sting = 1.2f, Pop = 1.2f;
    private const int Swarm = 3, Bounces = 2;

    /// <summary>Whose back one sees by so much (a cosine).</summary>
    private const float Averted = 0.4f;

    /// <summary>Who has run for so long has a run-up, for so long.</summary>
    private const float RunUp = 0.7f, Swing = 1;

    /// <summary>Foes who come within so many seconds come together.</summary>
    private const float Together = 4, Fanfare = 5, Rested = 0.8f, Slippery = 1.5f, Kicks = 5, Passed = 0.8f, Dry = 12, DryShare = 0.12f, InShell = 3, Luck = 0.25f;

    /// <summary>Rows that say what befalls them: they are thrown into the air, pinned to the floor, or time stands still.</summary>
    private const long Thrown = 306000027, Pinned = 306000034;

    private const float LookSeconds = 1.2f;

    private readonly Dictionary<CharacterState, HashSet<GearDeed>> worn = [];
    private readonly Dictionary<GearDeed, int> told = [];
    private CharacterState? looked;
    private bool wasMarked, isOffGround, isSpreading, haveCome, areDry, hasCast, isOwed;
    private float leftAt = float.MaxValue, castAt, cameAt = float.MinValue, ranFor, ranUntil, ramsUntil, rowAt, stoodFor, restedUntil, slipperyAt, linkedAt, bouncedAt, struckAt, kickedAt = float.MinValue, shakenAt = float.MinValue;

    /// <summary>Whom the player has struck already, when they ran somebody over, and whom they struck last.</summary>
    private readonly HashSet<CharacterState> met = [];
    private readonly Dictionary<CharacterState, float> ranOver = [];
    private CharacterState? nail;
    private int calmed, fuse, lastSite, siteBefore, lucky, strokes, partsLeft = PartsOfGuest;

    public static bool IsChosen(ItemNodeState piece) => piece.deed != GearDeed.None;

    /// <summary>What it does, in a short sentence.</summary>
    public static string Describe(ItemNodeState piece) => TI18N.GetLang("Gear" + piece.deed);

    /// <summary>How much harder this blow of the player's is.</summary>
    public float WorthOf(CharacterState? attacker, CharacterState foe, SkillNode blow)
    {
        if (isSpreading || CharacterManager.Steered is not { } hero || hero != attacker)
            return 1;
        var worth = 1f;
        if (isOffGround && Has(hero, GearDeed.Kite)
            || Time.Seconds < restedUntil && Has(hero, GearDeed.Still)
            || hasCast && blow.site == 0 && Has(hero, GearDeed.Boxing)
            || isOwed && Has(hero, GearDeed.Boomerang)
            || !met.Contains(foe) && Has(hero, GearDeed.Key))
            worth *= Triple;
        if ((HasRunUp || Time.Seconds < ramsUntil) && Has(hero, GearDeed.Boat))
            worth *= Twice;
        if (blow.IsLastOfRow && Has(hero, GearDeed.Feather))
            worth *= Twice;
        if (blow.site > 0 && IsSecond(blow.site) && Has(hero, GearDeed.Baton))
            worth *= HalfAgain;
        if (IsBehind(hero, foe) && Has(hero, GearDeed.Cape))
            worth *= Twice;
        if (foe == nail && Time.Seconds < struckAt + Grudge && Has(hero, GearDeed.Hammer))
            worth *= 1 + Stubborn * strokes;
        return worth;
    }

    private bool HasRunUp => Time.Seconds < ranUntil;

    /// <summary>A guest at his own trick feels no blow: nothing is spent on him, and nobody is promised that it would help.</summary>
    internal static bool IsInVain(CharacterState? foe) => foe.Alive() is { IsOpen: false } guest && guest.GetComponent<Boss_AI>().Alive() is { IsAway: true, IsDancing: false };

    /// <summary>Somebody to be fought has come.</summary>
    public void OnCome()
    {
        if (Time.Seconds > cameAt + Together)
            haveCome = areDry = true;
        cameAt = Time.Seconds;
    }

    /// <summary>A blow of somebody's has met a foe.</summary>
    public void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (isSpreading || CharacterManager.Steered is not { } hero || hero != attacker || foe.LastBlow is not { } blow || IsInVain(foe))
            return;
        if (areDry)
            BreakOver(hero, foe);
        var isNew = met.Add(foe);
        if (isNew)
            Tell(hero, GearDeed.Key, foe);
        if (BattleUtil.IsBoss(foe.CharData) && (int)(foe.hpPercent * PartsOfGuest) is var left && left < partsLeft)
        {
            partsLeft = left;
            Calm(hero, foe);
        }

        foreach (var next in isNew && Has(hero, GearDeed.Domino) ? NextTo(foe).ToArray() : [])
        {
            Tell(hero, GearDeed.Domino, next);
            Befall(next, hero, Rolling.Bowled);
        }

        SpendPromises(hero, foe);
        Hammer(hero, foe);
        if (blow.site > 0)
            OnSkill(hero, foe, blow.site);
        else
            OnPlainBlow(hero, foe, blow);
    }

    /// <summary>What made this blow harder is for one blow.</summary>
    private void SpendPromises(CharacterState hero, CharacterState foe)
    {
        if (isOffGround)
            Tell(hero, GearDeed.Kite, foe);
        isOffGround = false;
        if (Time.Seconds < restedUntil)
            Tell(hero, GearDeed.Still, foe);
        restedUntil = 0;
        if (HasRunUp && Tell(hero, GearDeed.Boat, foe))
            ramsUntil = Time.Seconds + JustNow;
        ranUntil = 0;
        if (Time.Seconds < ramsUntil)
            Befall(foe, hero, Rolling.Bowled);
        if (isOwed)
            Tell(hero, GearDeed.Boomerang, foe);
        isOwed = false;
        if (IsBehind(hero, foe))
            Tell(hero, GearDeed.Cape, foe);
    }

    private void OnSkill(CharacterState hero, CharacterState foe, int site)
    {
        if (IsSecond(site) && Tell(hero, GearDeed.Baton, foe))
            Befall(foe, hero, Thrown);
        if (site == FirstSkill && Tell(hero, GearDeed.Anchor, foe))
            Befall(foe, hero, Pinned);
        if (Has(hero, GearDeed.Hook) && BattleUtil.IsBoss(foe.CharData) && IsShaken())
            OnCrowd(hero);
        if (site != FirstSkill || Time.Seconds < bouncedAt + InOneGo / 2 || !Has(hero, GearDeed.Ball))
            return;
        bouncedAt = Time.Seconds;
        Spread(hero, GearDeed.Ball, NextTo(foe, Bounces), Splash);
    }

    private void OnPlainBlow(CharacterState hero, CharacterState foe, SkillNode blow)
    {
        if (hasCast)
            Tell(hero, GearDeed.Boxing, foe);
        hasCast = false;
        if (Time.Seconds > linkedAt + JustNow && Has(hero, GearDeed.Link) && NextTo(foe).ToArray() is var linked && (!linked.Contains(foe) || IsShaken()))
        {
            linkedAt = Time.Seconds;
            Spread(hero, GearDeed.Link, linked, linked.Contains(foe) ? Splash : Passed);
        }

        if (blow.IsLastOfRow)
            EndRow(hero, foe);
    }

    /// <summary>One skill of the player's has met several.</summary>
    public void OnCrowd(CharacterState hero)
    {
        if (Tell(hero, GearDeed.Hook))
            Heal(hero, Drink);
    }

    /// <summary>What the player's hero wears makes a shelter of this skill.</summary>
    public bool Shelters(SkillNode skill) => skill.site == Dazzling && CharacterManager.Steered is { } hero && Has(hero, GearDeed.Shell);

    /// <summary>The player has used a skill, by its place.</summary>
    public void OnCast(int site)
    {
        if (CharacterManager.Steered is not { } hero || FightTouch._instance.Alive() is not { } controls)
            return;
        hasCast = true;
        if (site == Dazzling && Tell(hero, GearDeed.Shell))
            Ward(hero, 1, InShell)?.AddBuffEffect("Effect/Prefabs/Buff/shell", hero.Object);
        if (site == GreatSkill && Tell(hero, GearDeed.Alarm))
            controls.ReadySkills(GreatSkill - 1);
        if (site == GreatSkill && Tell(hero, GearDeed.Hourglass) || site == Dazzling && Tell(hero, GearDeed.Lamp))
        {
            foreach (var foe in BattleUtil.FoesNear(hero.Object.Position, InSight).ToArray())
                Befall(foe, hero, Rolling.Stopped);
        }

        if (Has(hero, GearDeed.Pearls))
            Spread(hero, GearDeed.Pearls, BattleUtil.FoesNear(hero.Object.Position, InSight), Pop);
        if (Has(hero, GearDeed.Horseshoe) && Chance.Value < Luck)
            lucky = site;
    }

    /// <summary>Somebody has fallen.</summary>
    public void OnFall(CharacterState foe)
    {
        if (CharacterManager.Steered is { } hero && foe.LastAttackBy == hero)
            Calm(hero, foe);
    }

    private void Calm(CharacterState hero, CharacterState foe)
    {
        if (Tell(hero, GearDeed.Teacup))
            Heal(hero, Sip);
        if (++calmed % Slices == 0 && Tell(hero, GearDeed.Cake))
            Heal(hero, Drink);
        // The first goes off, too, and none where nobody else would feel it: it bursts in their midst, wherever a blow has sent whoever fell.
        if (--fuse <= 0 && BattleUtil.FoesNear(foe.Object.Position, Splashes).Where(one => one != foe).MinBy(one => Vector3.Distance(one.Object.Position, foe.Object.Position)) is { } next && Tell(hero, GearDeed.Cracker, next))
        {
            fuse = Slices;
            Bang.At(next.Object.Position, 2);
            Burst(hero, next.Object.Position, foe);
        }

        if (Tell(hero, GearDeed.Drum))
            Hasten(Sooner);
    }

    /// <summary>The player's hero was struck.</summary>
    public void OnStruck(CharacterState hero, CharacterState? attacker)
    {
        if (hero != CharacterManager.Steered)
            return;
        isOwed = true;
        if (hero.hpPercent < Low && told.GetValueOrDefault(GearDeed.Kettle) == 0 && Tell(hero, GearDeed.Kettle))
            Heal(hero, Gulp);
        if (Time.Seconds > slipperyAt + Slippery && attacker.IsStanding() && !IsInVain(attacker) && Tell(hero, GearDeed.Soap, attacker))
        {
            slipperyAt = Time.Seconds;
            Pay(attacker);
        }

        if (Time.Seconds < kickedAt + Kicks || BattleUtil.FoesNear(hero.Object.Position, Around).Where(static foe => !IsInVain(foe)).ToArray() is not { Length: > 0 } near || !Tell(hero, GearDeed.Hobnails))
            return;
        kickedAt = Time.Seconds;
        foreach (var foe in near)
            Pay(foe);

        // Who is large stays on their feet, but isn't on their guard.
        void Pay(CharacterState foe) => foe.AddStatesOf(BattleUtil.IsBoss(foe.CharData) ? Rolling.Startled : Rolling.Bowled, hero);
    }

    /// <summary>Whoever can save the hero does so now.</summary>
    public void OnLast(CharacterState hero)
    {
        if (hero == CharacterManager.Steered && told.GetValueOrDefault(GearDeed.Lifebuoy) == 0 && Tell(hero, GearDeed.Lifebuoy))
            scene.Hand.Catch(hero, Afloat);
    }

    /// <summary>Sees the hero run, come to foes, and leave marked ground.</summary>
    public void Look()
    {
        if (CharacterManager.Steered is not { } hero || FightTouch._instance.Alive() is not { } controls)
            return;
        ranFor = hero.mCurSkillStatus == SkillStatus.run ? ranFor + Time.Delta : 0;
        if (ranFor > RunUp)
            ranUntil = Time.Seconds + Swing;
        if (ranFor > SetOff && Has(hero, GearDeed.Ring))
            RunOver(hero);
        stoodFor = hero.mCurSkillStatus is SkillStatus.idle or SkillStatus.prepare ? stoodFor + Time.Delta : 0;
        if (stoodFor > Rested)
            restedUntil = Time.Seconds + Swing;
        if (haveCome && BattleUtil.FoesNear(hero.Object.Position, InSight).Any())
        {
            haveCome = false;
            Meet(hero);
        }

        if (lucky > 0 && controls.GetSkillBtn(lucky).Alive() is { isCD: true } button)
        {
            lucky = 0;
            Tell(hero, GearDeed.Horseshoe);
            button.ResetCD(0);
        }

        var isMarked = EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);
        if (looked != hero)
            (looked, wasMarked, leftAt) = (hero, isMarked, float.MaxValue);
        if (wasMarked && !isMarked)
            leftAt = Time.Seconds;
        wasMarked = isMarked;
        if (Time.Seconds < leftAt + JustNow)
            return;
        if (hero.MarkedAt < leftAt - JustNow)
            GetOff(hero);
        leftAt = float.MaxValue;
    }

    /// <summary>A fight begins.</summary>
    private void Meet(CharacterState hero)
    {
        if (Tell(hero, GearDeed.Band))
            Cheer.Give(hero, scene.mCurHero.Where(static friend => !friend.isDie), Fanfare);
        if (Tell(hero, GearDeed.Umbrella))
            Ward(hero, DryShare, Dry);
        if (Tell(hero, GearDeed.Horn))
            FightTouch._instance.Alive()?.GetSkillBtn(GreatSkill).Alive()?.ResetCD(0);
    }

    /// <summary>The next blows drip or bounce off, up to that share of the hero's health.</summary>
    private static SkillBuff? Ward(CharacterState hero, float share, float seconds) =>
        SkillBuffManager.GetInst().AddBuffs(hero.maxHp * share, (long)SkillBuffType.AbsorbDamage, seconds, hero, hero, null, 1, false);

    /// <summary>All skills come back sooner.</summary>
    private static void Hasten(float seconds)
    {
        for (var site = 1; site <= GreatSkill; site++)
            FightTouch._instance.Alive()?.GetSkillBtn(site).Alive()?.ResetCD(seconds);
    }

    /// <summary>Whoever walks up to a crowd sees it first; after that the ring does what it promises.</summary>
    private void RunOver(CharacterState hero)
    {
        foreach (var foe in BattleUtil.FoesNear(hero.Object.Position, Touching).Where(foe => !IsInVain(foe) && !(scene.Sight is { IsNew: true } crowd && crowd.AwaitsAnswerOf(foe)) && Time.Seconds > ranOver.GetValueOrDefault(foe, float.MinValue) + Wary).ToArray())
        {
            ranOver[foe] = Time.Seconds;
            Spread(hero, GearDeed.Ring, [foe], 1);
            Befall(foe, hero, Rolling.Bowled);
        }
    }

    /// <summary>It splashes all around a place. Whoever has set it off has had their blow.</summary>
    private void Burst(CharacterState hero, Vector3 middle, CharacterState? first = null)
    {
        var near = BattleUtil.FoesNear(middle, Splashes).ToArray();
        Spread(hero, GearDeed.None, near.Where(foe => foe != first), Splash);
        foreach (var foe in near)
            Befall(foe, hero, Thrown);
    }

    /// <summary>Whoever strikes on at the same one gets into it.</summary>
    private void Hammer(CharacterState hero, CharacterState foe)
    {
        strokes = foe != nail || Time.Seconds > struckAt + Grudge ? 0 : Math.Min(strokes + 1, MostStrokes);
        (nail, struckAt) = (foe, Time.Seconds);
        if (strokes > 0)
            Tell(hero, GearDeed.Hammer, foe);
    }

    /// <summary>The foe looks the other way.</summary>
    private static bool IsBehind(CharacterState hero, CharacterState foe) => Vector3.Dot(foe.Object.Forward, Vector3.Normalize(foe.Object.Position - hero.Object.Position)) > Averted;

    /// <summary>The wave comes with the player's first blow, where they look, and when all have come: sooner it would break over nobody.</summary>
    private void BreakOver(CharacterState hero, CharacterState foe)
    {
        areDry = false;
        if (!Tell(hero, GearDeed.Tide, foe))
            return;
        foreach (var other in BattleUtil.FoesNear(foe.Object.Position, InSight).ToArray())
        {
            if (!Tumble.From(foe.Object.Position, other, hero))
                Befall(other, hero, Rolling.Bowled);
        }
    }

    private void GetOff(CharacterState hero)
    {
        isOffGround = true;
        if (Tell(hero, GearDeed.Tailwind))
            hero.AddStatesOf(HeroTeamScene.Rush, hero);
        if (Has(hero, GearDeed.Frog) && Enumerable.Range(FirstSkill, GreatSkill - 1).Select(static site => FightTouch._instance.Alive()?.GetSkillBtn(site)).FirstOrDefault(static button => button.Alive() is { isCD: true }) is { } waiting)
        {
            Tell(hero, GearDeed.Frog);
            waiting.ResetCD(0);
        }

        if (Tell(hero, GearDeed.Soup))
            Burst(hero, hero.Object.Position);
    }

    /// <summary>The third blow of a row has met somebody, and may meet others.</summary>
    private void EndRow(CharacterState hero, CharacterState foe)
    {
        if (Tell(hero, GearDeed.Thread, foe))
            Befall(foe, hero, Pinned);

        if (Time.Seconds < rowAt + JustNow)
            return;
        rowAt = Time.Seconds;
        if (Tell(hero, GearDeed.Feather, foe))
            hero.CallLater(static () => HUDAndHPBarManager.Proclaim(TI18N.GetLang("Ding")), Time.FixedDelta); // its number rises after this
        if (Tell(hero, GearDeed.Cymbals))
            Hasten(Sooner);
        if (Has(hero, GearDeed.Bee))
            Spread(hero, GearDeed.Bee, BattleUtil.FoesNear(hero.Object.Position, InSight).OrderBy(other => other == foe).Take(Swarm), Sting);
    }

    /// <summary>Nobody large is thrown about: they feel it now and then.</summary>
    private void Befall(CharacterState foe, CharacterState hero, long states)
    {
        if (foe.isDie)
            return;
        if (!BattleUtil.IsBoss(foe.CharData))
            foe.AddStatesOf(states, hero);
        else if (!IsInVain(foe) && IsShaken())
            Spread(hero, GearDeed.None, [foe], Splash);
    }

    /// <summary>Whether it is time that a guest feels something again: all pieces together do no more to him.</summary>
    private bool IsShaken()
    {
        if (Time.Seconds < shakenAt + Firm)
            return false;
        shakenAt = Time.Seconds;
        return true;
    }

    /// <summary>Others feel a part of a plain blow.</summary>
    private void Spread(CharacterState hero, GearDeed deed, IEnumerable<CharacterState> others, float share)
    {
        if (hero.CharData?.attrNode?.skill_id?.Select(static id => AISkillHandler.GetNode(id)).FirstOrDefault(static row => row is { site: 0, IsLastOfRow: false }) is not { } blow)
            return;
        isSpreading = true;
        foreach (var other in others.ToArray())
        {
            if (deed != GearDeed.None)
                Tell(hero, deed, other);
            HeroWay.AlsoStrike(hero, blow, other, share);
        }

        isSpreading = false;
    }

    /// <summary>Who stands nearest to a foe; a guest who is alone stands next to himself.</summary>
    private static IEnumerable<CharacterState> NextTo(CharacterState foe, int most = 1) => BattleUtil.FoesNear(foe.Object.Position, Beside).Where(other => other != foe && !other.isDie)
        .OrderBy(other => Vector3.DistanceSquared(other.Object.Position, foe.Object.Position)).DefaultIfEmpty(foe).Where(other => other != foe || BattleUtil.IsBoss(foe.CharData) && !foe.isDie).Take(most);

    /// <summary>Another skill has struck just before.</summary>
    private bool IsSecond(int site)
    {
        if (site != lastSite || Time.Seconds > castAt + InOneGo)
            (siteBefore, lastSite, castAt) = (Time.Seconds <= castAt + InOneGo ? lastSite : 0, site, Time.Seconds);
        return siteBefore > 0 && siteBefore != site;
    }

    private static void Heal(CharacterState hero, float share) => hero.Hp(-(int)(hero.maxHp * share), HUDType.Cure, true, hero, false);

    private bool Has(CharacterState hero, GearDeed deed) => WornBy(hero).Contains(deed);

    private HashSet<GearDeed> WornBy(CharacterState hero)
    {
        if (!worn.TryGetValue(hero, out var deeds))
            worn[hero] = deeds = [.. (hero.CharData as HeroData)?.equipSite.Values.Where(static place => place.EquipId > 0).Select(static place => new ItemData(place.EquipId).Node.deed).Where(static deed => deed != GearDeed.None) ?? []];
        return deeds;
    }

    /// <summary>The piece shows that it is its doing, so that nobody has to read it: by a spark and a sound of its own where it happens. False when the hero has none of that kind.</summary>
    /// <param name="on">Whom it befalls; else the hero.</param>
    private bool Tell(CharacterState hero, GearDeed deed, CharacterState? on = null)
    {
        if (!Has(hero, deed))
            return false;
        Show(deed, on.Alive() ?? hero);
        told[deed] = told.GetValueOrDefault(deed) + 1;
        return true;
    }

    /// <summary>Each has a picture and a sound of its own; what has no deed only says that it was found.</summary>
    internal static void Show(GearDeed deed, CharacterState on)
    {
        var name = deed == GearDeed.None ? "found" : deed.ToString().ToLowerInvariant();
        EffectPool.Instance.Show("Effect/Prefabs/Gear/" + name, on.Object.Position, LookSeconds);
        FightSounds.Tell("gear-" + name, on);
    }
}
