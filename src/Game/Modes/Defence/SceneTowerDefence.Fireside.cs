using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first three chapters a player who steers looks after a single thing: something warm, with people around it. Who wants it comes from one side at a time and says so, and the last
// guest comes alone. On auto the whole camp stands there, with its towers, and holds out as its rows say.
public sealed partial class SceneTowerDefence
{
    /// <summary>The fire lies this share of the way from where the camp stood towards the line between its towers.</summary>
    private const float FireAhead = 0.7f;

    /// <summary>The team waits so far before it, on the player's side, and not in the place that is laid there.</summary>
    private const float TeamBefore = 2.7f;

    /// <summary>Nobody has to be called who is this near.</summary>
    private const float SeesIt = 2.8f;

    /// <summary>Each blow costs it such a share of its health, whoever strikes, and more behind the player's back; whoever comes then gives back so much.</summary>
    private const float BlowCosts = 0.05f, UnseenCosts = 0.08f, ComesInTime = 0.04f;

    /// <summary>It shines so far on whoever is near, from so high.</summary>
    private const float ShinesFar = 7, ShinesFrom = 2.2f, Shines = 2.8f;

    private static readonly Colour Warm = new(1, 0.7f, 0.34f);

    /// <summary>However many strike it, one blow in so many seconds counts: one can still come. Somebody at the fire shouts, at most so often.</summary>
    private const float BetweenBlows = 0.5f, BetweenShouts = 6, ShoutSeconds = 1.6f;

    /// <summary>It grows by so much with each who is sent home, and before the last guest comes there is wood for this much of it.</summary>
    private const float Grows = 0.015f, ForGuest = 0.5f;

    /// <summary>Whoever only waits for their turn at it can't leave it alone: from so many seconds on, so often, whoever is next to it pokes at it, until so much is left.</summary>
    private const float PokesFrom = 1.8f, PokesEvery = 1, LeftByPokes = 0.3f;

    /// <summary>One is told that it is struck from so far away: nearer one sees it.</summary>
    private const float FarFromFire = 4.5f;

    /// <summary>The less is left of it, the lower and darker it burns, and the darker is all around it; once so much is gone it smokes, more and more often.</summary>
    private const float WithoutIt = 0.9f, LeastFire = 0.3f, Darkest = 0.35f, Flickers = 0.14f, SmokesBelow = 0.85f, SmokeEvery = 0.25f, SmokeSeconds = 2;

    private const string Smoke = "Effect/Prefabs/Item/smoulder";

    /// <summary>Whoever comes is seen at once, so far from it, from ahead nearer, so that whoever meets them still sees the fire, and says what they want a moment later; the last guest stays near it.</summary>
    private const float ComesFrom = 6.4f, ComesFromAhead = 4.8f, SpeaksAfter = 0.9f, GuestComes = 3.6f, GuestStays = 2.5f;

    /// <summary>Once a wave is calm somebody at the fire has a word about it while the next one is already coming. Only the last guest waits until that has been read.</summary>
    private const float AnswersAfter = 0.2f, Between = 0.3f, BeforeGuest = 1.6f;

    /// <summary>They have laughed for so long, and then look to where he will come.</summary>
    private const float HearsGuest = 0.5f;

    private const float SpeechSeconds = 2.5f;

    /// <summary>So long one sees the fire by night, from there, and what lies beyond it; the eye comes nearer by this share of the way. The others burn already: somebody counts them, and after so long this one is lit, in so many seconds, from next to nothing.</summary>
    private const float OpeningSeconds = 2.5f, OpeningNears = 0.08f, LitAfter = 0.9f, CatchesFor = 0.45f, Embers = 0.12f;

    private static readonly Vector3 OpensFrom = new(-1.5f, 3.5f, -11.6f), OpensTo = new(0.2f, -1.9f, 10);

    /// <summary>The place that is still free, and from where one sees it before the fire.</summary>
    private static readonly Vector3 FreePlace = new(0.12f, 0.05f, -1.35f), SeesFreePlace = new(-0.2f, 0.78f, -2.65f);

    /// <summary>Small ones are seen from as far away as the fire.</summary>
    private const float Larger = 1.35f;

    /// <summary>One knows by then.</summary>
    private const float LongestWatch = 60;

    /// <summary>After each blow at what one looks after one reads nothing else for so long.</summary>
    private const float IsEatenFor = 1.2f;

    /// <summary>What the player has chosen stands there, as seen from the fire: one runs past it.</summary>
    private static readonly Vector3 HelpStands = new(-2.7f, 0, -1);

    private static readonly Dictionary<int, Fireside> Firesides = new()
    {
        [115] = new("thirteenth_fire", 1.2f, "camp_flames", ["person-138", "person-121", "person-118", "person-130"], ["camp_logs", "camp_saucepan", "camp_supper"], "alarm", 1, "flame-strike", "EatsTheFire", TDNewSkillType.TowerImmunity),
        [213] = new("great_lantern", 1.7f, null, ["person-114", "person-138", "person-119", "person-121"], ["camp_ladder", "camp_mirror", "tea_urn"], "hourglass", 1.5f, "great-lamp", "EatsTheLamp", TDNewSkillType.HeroAttackUp, Turns: true),
        [313] = new("great_clock", 1.4f, null, ["person-114", "person-138", "person-118", "person-130"], ["camp_ladder", "minute_glass", "tea_urn"], "hourglass", 1.3f, "clock", "EatsTheClock"),
    };

    private Campers? campers;

    /// <summary>What is looked after here. The level itself is forgotten before its last picture.</summary>
    private Fireside? kept;
    private CampHelp? help;
    private TurningLamp? lamp;
    private SceneObject? flames;
    private ModelRenderer? fireLooks;
    private LampLight? fireLight;
    private float nextSmoke, nextPoke, nextBlow, nextShout, litAt;

    /// <summary>Who has struck it last: where one is called to them, one sees them, or is led there.</summary>
    private (CharacterState? By, float Until) atIt;

    /// <summary>What those who have just come do together.</summary>
    private CrowdAct? crowd;

    protected override bool AsksForBlows => base.AsksForBlows || watch != null && lamp == null && currentWaveId < maxWaveId;

    internal override CrowdAct? Sight => crowd is { IsOver: false } ? crowd : null;

    /// <summary>What there is to do, from a wave's coming until it is calm.</summary>
    private ShortDeed? watch;

    /// <summary>What those who have come will say once one sees them.</summary>
    private (string Words, float At)? greeting;

    /// <summary>Where the last guest fights.</summary>
    internal (Vector3 Middle, float Far)? GuestsFloor => campers != null && Camp.Alive() is { } fire ? (fire.Object.Position, GuestStays) : null;

    internal override (Vector3 Eye, Vector3 At)? SpokenOf => campers != null && Camp.Alive() is { } fire ? (fire.Object.Position + SeesFreePlace * kept!.Size, fire.Object.Position + FreePlace * kept.Size) : null;

    internal override ModelRenderer? Hungry(int turn) => campers.Alive()?.Hungry(turn);

    internal override void Smother(float share)
    {
        if (Camp.Alive() is { isDie: false } fire)
            Take(fire, share);
    }

    internal override void Kindle(float share)
    {
        if (campers != null && Camp.Alive() is { isDie: false } fire && fire.currentHp < fire.maxHp)
            fire.Hp(-(int)(share * fire.maxHp), HUDType.Cure, false, null, false);
    }

    /// <summary>In the first two chapters there is enough to do: nobody has to choose, and firewood or a pot of cocoa stands there.</summary>
    private static TDNewSkillType? OwnHelp => Firesides.TryGetValue(GameLibrary.dungeonId, out var fireside) ? fireside.Own : null;

    private void TakeOwn(TDNewSkillType help)
    {
        if (CharacterManager.IsSteered && newSkillNode is null)
            Screen.Choose(help);
    }

    /// <summary>What is left of what one looks after.</summary>
    private protected override float LeastHealth() => Camp.Alive() is { isDie: false } camp ? camp.hpPercent : 0;

    private SceneObject? LeadsTo
    {
        get
        {
            if (CharacterManager.Steered is not { } hero || isDungeonsEnd || IsDecided)
                return null;
            if (lamp != null && (lamp.IsWorth || !lamp.IsReady))
                return lamp.IsWorth ? lamp.Object : null;
            if (atIt.By.Alive() is { isDie: false } by && by.IsStanding() && Time.Seconds < atIt.Until && !BattleUtil.IsInView(by.Object.Position))
                return by.Object;
            var place = hero.Object.Position;
            return Nearest(place) is not { } next || BattleUtil.ReachPos(next.Position, place, SeesIt) ? null : next;
        }
    }

    /// <summary>Whoever flies off isn't there any more: nobody runs after them.</summary>
    private SceneObject? Nearest(Vector3 place) => monsterList.Where(static unit => unit.IsStanding() && !unit.Invisible).MinBy(unit => BattleUtil.V3ToV2Dis(unit.Object.Position, place))?.Object;

    /// <summary>How far they come along their line at once, to be seen.</summary>
    private float ToFireside(Vector3 begins)
    {
        var way = BattleUtil.Flat(begins - Camp!.Object.Position);
        return way.Length() - (MathF.Abs(way.X) < MathF.Abs(way.Z) ? ComesFromAhead : ComesFrom);
    }

    /// <summary>The player has chosen, and is about to begin.</summary>
    private void BringHelp()
    {
        if (campers == null)
            DrawTogether();
        if (campers == null || kept == null || Camp == null)
            return;
        help = CampHelp.Put(this, kept.Helps[Array.IndexOf(HelpsInOrder, newSkill)], kept.Sign, Camp.Object.Position + HelpStands);
        campers.Cheer();
        campers.Call(TI18N.GetLang(lamp != null ? "CampLamp" : "Camp" + newSkill), SpeechSeconds);
    }

    /// <summary>It is a fire that one looks after here.</summary>
    private static bool HasFire => Firesides.TryGetValue(GameLibrary.dungeonId, out var fireside) && fireside.Flames != null;

    /// <summary>First one sees what there is to keep, and who wants it.</summary>
    private void OpenOnFire(TDNewSkillType help)
    {
        DrawTogether();
        if (Camp == null)
            return;
        UIFubenTaskDialogue.SetControls(false, hasWords: true);
        ThirdCamera.instance.Alive()?.LookOnlyAt((Camp.Object.Position + OpensFrom, Camp.Object.Position + OpensTo), OpeningNears, OpeningSeconds);
        litAt = Time.Seconds + LitAfter;
        campers.Alive()?.Call(TI18N.GetLang("CampCounts"), OpeningSeconds);
        CallLater(() => Screen.Choose(help), OpeningSeconds - FirstWaveDelay);
        CallLater(() =>
        {
            campers.Alive()?.Cheer();
            FightSounds.Say("big-one");
        }, LitAfter);
        CallLater(() =>
        {
            ThirdCamera.instance.Alive()?.LookOnlyAt(null);
            UIFubenTaskDialogue.SetControls(true);
        }, OpeningSeconds);
    }

    private void DrawTogether()
    {
        if (!CharacterManager.IsSteered || !Firesides.TryGetValue(GameLibrary.dungeonId, out var fireside) || Camp == null || Tower1 == null || Tower2 == null)
            return;
        kept = fireside;
        var fire = Vector3.Lerp(Camp.Object.Position, (Tower1.Object.Position + Tower2.Object.Position) / 2, FireAhead);
        foreach (var other in Towers)
        {
            RemoveCs(other);
            other.DeleteHpAndHud(0, 0);
            other.Object.Destroy();
        }

        (Tower1, Tower2, Camp.Object.Position) = (null, null, fire);
        TakeWaves(isByHand: true);
        var tower = Camp.GetComponent<Tower_AI>()!;
        tower.Enabled = false; // it shoots at nobody
        if (tower.NormalState.Alive() is { } looks && looks.GetComponent<ModelRenderer>() is { } body)
        {
            fireLooks = body;
            body.Model = Resources.Load<Model>("models/" + fireside.Thing);
            looks.LocalScale = new Vector3(fireside.Size) / Camp.Object.LocalScale;
            if (fireside.Flames is { } burns)
                flames = new SceneObject("Flames", looks).LookLike(burns);
        }

        fireLight = new SceneObject("Light", Object) { Position = fire + Vector3.UnitY * ShinesFrom }.AddComponent<LampLight>();
        (fireLight.Colour, fireLight.Reach) = (Warm, ShinesFar);
        var step = fire - Vector3.UnitZ * TeamBefore - PostOf(0);
        heroPosList = [.. heroPosList.Select(place => place + step)];
        for (var i = 0; i < mCurHero.Count; i++)
        {
            mCurHero[i].Object.Position = PostOf(i);
            if (mCurHero[i].GetComponent<TDHeroAI>() is { } mind)
                mind.bornPosition = PostOf(i);
        }

        if (fireside.Turns)
        {
            lamp = TurningLamp.Put(this, fire);
            lamp.Turned += () =>
            {
                DeedLine.End(watch!, isDone: true);
                Watch(); // for those who have ducked
            };
        }

        Camp.hpBar.Alive()?.Object.Destroy(); // the corner tells it: a bar here looks like somebody's whom one doesn't see
        Camp.hpBar = null;
        ThirdCamera.instance.Alive()?.SeeAnew();
        campers = Campers.Gather(Camp.Object, fireside.People);
        alarm.Answered += _ => campers.Alive()?.Cheer();
        Camp.DamagePercent = 0; // only what Suffer takes
        Camp.OnBeAttack += by => Suffer(Camp, by);
    }

    /// <summary>A wave has come: they say what they want, and what was chosen greets them.</summary>
    private void Introduce(TowerDefenceMonsterNode row)
    {
        if (campers == null || monsterList is not [.., var last])
            return;
        if (row.says.Length > 0)
            greeting = (row.says.Split('|')[0], Time.Seconds + SpeaksAfter);
        if (last.state == Modestatus.Boss)
            return;
        help.Alive()?.OnWave();
        lamp.Alive()?.OnWave();
        if (CrowdActs.OfCamp(GameLibrary.dungeonId, currentWaveId, Camp!.Object.Position) is { } act)
        {
            (watch, crowd, nextPoke) = (null, act, Time.Seconds + PokesFrom);
            act.Begin(monsterList);
            return;
        }

        Watch();
    }

    private void Watch() =>
        DeedLine.Begin(watch = new ShortDeed(TI18N.GetLang(lamp != null ? "TurnTheLamp" : "KeepThemAway"), LongestWatch, () => !isDungeonsEnd, works: () => lamp == null || lamp.IsWorth, takesBlows: lamp == null));

    /// <summary>Nobody is left: one has a moment to laugh about it.</summary>
    private void Rest()
    {
        if (watch != null)
            DeedLine.End(watch, isDone: lamp == null);
        var words = monsterDataDict[currentWaveId].answers;
        CallLater(() =>
        {
            campers.Alive()?.Cheer();
            if (words.Length > 0)
                campers.Alive()?.Call(words, SpeechSeconds);
        }, AnswersAfter);
        CallLater(() => StartWave(currentWaveId + 1), currentWaveId + 1 < maxWaveId ? Between : BeforeGuest);
        if (currentWaveId + 1 == maxWaveId)
            CallLater(LookOut, HearsGuest);
    }

    private void LookOut()
    {
        if (!isDungeonsEnd && Camp != null && monsterDataDict.TryGetValue(maxWaveId, out var last))
            Awaited = GuestsPlace(monsterParentList[last.monsterDataLine1 is not null ? 0 : last.monsterDataLine2 is not null ? 1 : 2].Position) + Vector3.UnitY;
    }

    private Vector3 GuestsPlace(Vector3 from) => Camp!.Object.Position + Vector3.Normalize(BattleUtil.Flat(from - Camp.Object.Position)) * GuestComes;

    /// <summary>The last guest comes alone, and one sees who he is before the fight begins.</summary>
    private void LetGuestEnter(SpawnMonster place, TowerDefenceMonsterData guest)
    {
        if (Camp!.hpPercent < ForGuest)
        {
            Kindle(ForGuest - Camp.hpPercent); // nobody has lost before he is there
            campers.Alive()?.Cheer();
        }

        if (lamp != null)
            help.Alive()?.Object.Active = false; // he needs all the room around it
        (place.spawnQueue, place.monsterLevel, place.lvlRate, place.monsterCount) = (guest.id, (int)guest.level, guest.level, 1);
        place.Object.Position = GuestsPlace(place.Object.Position);
        var entrance = Object.GetOrAddComponent<BossChuChang>();
        entrance.bossobj = place.Object;
        entrance.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
    }

    private void Strengthen(CharacterState guest)
    {
        guest.maxHp = (int)(guest.maxHp * kept!.GuestBears);
        guest.SetCurrentHp(guest.maxHp);
    }

    /// <param name="by">Of a guest who only flies into it nobody says that they are at it: there is nobody to drive away.</param>
    private void Suffer(CharacterState fire, CharacterState? by)
    {
        if (CharacterManager.Steered is not { } hero || fire.isDie || isDungeonsEnd || Time.Seconds < nextBlow)
            return;
        nextBlow = Time.Seconds + BetweenBlows;
        var areAtIt = by.Alive() is not { state: Modestatus.Boss };
        if (areAtIt && Time.Seconds > nextShout)
        {
            nextShout = Time.Seconds + BetweenShouts;
            campers.Alive()?.Call(TI18N.GetLang("CampHelp"), ShoutSeconds);
            ThirdCamera.Shake(1);
        }

        var isSeen = BattleUtil.ReachPos(hero.Object.Position, fire.Object.Position, SeesIt);
        if (areAtIt && (lamp == null || lamp.IsReady && !lamp.IsWorth)) // else its beam is the answer, and the line asks for that already
        {
            DeedLine.Call(TI18N.GetLang(kept!.Eaten), IsEatenFor);
            atIt = (by, Time.Seconds + IsEatenFor);
        }

        Take(fire, isSeen ? BlowCosts : UnseenCosts);
    }

    private static void Take(CharacterState fire, float share)
    {
        fire.DamagePercent = 1;
        fire.Hp((int)(share * fire.maxHp), HUDType.DamageEnemy, false, null, false);
        fire.DamagePercent = 0;
    }

    /// <summary>One sees on the thing itself how it is doing.</summary>
    private void ShowState(float health)
    {
        var light = Darkest + (1 - Darkest) * health;
        if (!isFinish)
            ThirdCamera.LetNightFall(WithoutIt * (1 - health));
        fireLight!.Strength = Shines * health * Scenery.Current.LampsOfPlaces * (flames != null ? 1 + Flickers * MathF.Sin(Time.Seconds * 7) * MathF.Sin(Time.Seconds * 4.1f) : 1);
        if (flames != null)
            flames.LocalScale = new Vector3(1, 1 + Flickers * MathF.Sin(Time.Seconds * 9) * MathF.Sin(Time.Seconds * 5.3f), 1) * (LeastFire + (1 - LeastFire) * health);
        foreach (var looks in (ModelRenderer?[])[fireLooks, flames.Alive()?.GetComponent<ModelRenderer>()])
        {
            if (looks != null)
                looks.Tint = new Colour(light, light, light);
        }

        if (health >= SmokesBelow || Time.Seconds < nextSmoke || isFinish) // nobody talks in it
            return;
        nextSmoke = Time.Seconds + SmokeEvery + health;
        EffectPool.Instance.Show(Smoke, Camp!.Object.Position, SmokeSeconds);
    }

    /// <summary>Until somebody has done something about them.</summary>
    private void LetThemPoke()
    {
        if (crowd is not PassesItOn { Beckons: not null } || Time.Seconds < nextPoke || Camp.Alive() is not { } fire || fire.hpPercent < LeftByPokes || Nearest(fire.Object.Position) is not { } next)
            return;
        nextPoke = Time.Seconds + PokesEvery;
        next.GetComponent<ModelRenderer>()?.Act("attack1");
        FightSounds.Tell("steam", fire);
        Smother(UnseenCosts);
    }

    private void LookAfterFireside()
    {
        if (campers == null || kept == null)
            return;
        crowd?.Follow();
        LetThemPoke();
        campers.Watch(alarm.Calls);
        if (Camp != null)
        {
            ShowState(Camp.hpPercent * Math.Clamp((Time.Seconds - litAt) / CatchesFor, Embers, 1));
            SceneUIManager.instance.Alive()?.ShowKept(kept.Icon, Camp.hpPercent, isDungeonsEnd || IsDecided);
        }

        if (greeting is not var (words, at) || GameLibrary.isBossChuChang || Time.Seconds < at)
            return;
        greeting = null;
        if (CharacterManager.Steered is { } hero && Nearest(hero.Object.Position) is { } first)
            FightWords.Say(first, words, SpeechSeconds);
    }

    /// <param name="Thing">What one looks after.</param>
    /// <param name="Helps">What stands there once it was chosen, in the order of the cards.</param>
    /// <param name="Sign">What one sees and hears when it dazes everybody.</param>
    /// <param name="GuestBears">The last guest bears so many times as much as on auto.</param>
    /// <param name="Icon">What stands for it in the corner.</param>
    /// <param name="Eaten">What is said while somebody is at it.</param>
    /// <param name="Own">What helps there; else the player chooses.</param>
    /// <param name="Turns">Whoever runs into it sweeps everybody away.</param>
    private sealed record Fireside(string Thing, float Size, string? Flames, string[] People, string[] Helps, string Sign, float GuestBears, string Icon, string Eaten, TDNewSkillType? Own = null, bool Turns = false);
}
