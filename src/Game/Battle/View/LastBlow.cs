using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A guest's last blow is what one has fought for. Whoever or whatever struck it, one sees the player's hero and him with their faces to the player, both large, and nothing
/// else, until friends come running: how, says his own <see cref="FallShot"/>. It ends with the first word, or with the victory. Only the picture knows of it.
/// </summary>
[StageOrder(-2)]
internal sealed partial class LastBlow : Component
{
    /// <summary>Seconds as the player counts them: while the picture melts into this one the hero draws back, then swings; for how long both halt as the weapon lands, and until he lies there.</summary>
    private const float DrawsBack = 0.45f, Swings = 0.2f, Halt = 0.2f, Falls = 0.75f;

    /// <summary>After so long a joke has landed that no blow ends.</summary>
    private const float JokeLands = 0.34f;

    /// <summary>So long the world holds its breath anyway: where there is more to be seen it does so for longer.</summary>
    private const float HoldsBreath = 3.3f;

    /// <summary>So much of the movement in which the hero draws back one sees at most, and how much slower it goes on after the blow.</summary>
    private const float WindUp = 0.2f, FollowsThrough = 0.45f;

    /// <summary>Whoever has sat for so long has been seen: time goes on as ever.</summary>
    private const float Seen = 0.15f;

    /// <summary>A leap ends so soon after the blow.</summary>
    private const float Lands = 0.3f;

    /// <summary>Whoever leans further than this lies.</summary>
    private const float Upright = 0.6f;

    /// <summary>Whoever lay is off the ground after this part of his flight.</summary>
    private const float GetsOff = 4;

    /// <summary>When both have come to rest, in the movement of each.</summary>
    private const float HeroRests = 0.6f, GuestRests = 1.3f;

    /// <summary>So far from each other towards the player they look: the guest, the hero as both have made peace, and as he strikes, whose blow turns his shoulders away.</summary>
    private const float LooksOut = 0.3f, LooksOutInPeace = 0.62f, LooksOutStriking = 0.9f;

    /// <summary>Of his fall: when he has been struck, and how much of it is left then.</summary>
    private const float Struck = 0.1f, FallEnds = 0.7f;

    /// <summary>Of a movement without a moment for it so much is over when it lands.</summary>
    private const float Flies = 0.08f;

    /// <summary>So long one reads what he says to it, once he has come to rest.</summary>
    private const float Speaks = 1.9f;

    /// <summary>So quickly his face clears up, once it is over.</summary>
    private const float ClearsUp = 0.35f;

    /// <summary>So quickly the hero's face changes: fierce until he flies off, then beaming.</summary>
    private const float Changes = 14;

    private const float Thrown = 0.15f, Up = 0.1f, RimSeconds = 0.08f, Kick = 0.35f;

    /// <summary>So long one goes on seeing the fight itself: what has ended it, and how his bar runs empty.</summary>
    private const float StaysInFight = 0.7f, RunsDown = 0.5f;

    /// <summary>The chain of whoever doesn't let go: so long at most, and how far it hangs while nobody pulls.</summary>
    private const int Stretches = 60;
    private const float Slack = 0.25f;

    /// <summary>He flies so high, as a share of his height: head over heels from the side, and from above pressed flat by so much first, and longer as he springs up. The ground presses him, too; so soon and so often he has swung out of it.</summary>
    private const float High = 0.3f, Pressed = 0.2f, Flat = 0.42f, FlatSeconds = 0.1f, Long = 0.22f, OnGround = 0.34f, Calm = 7, Quiver = 21;

    private const float FlopsHigh = 0.18f;
    private const int Quake = 6, Thud = 3;
    private const string Burst = "Effect/Prefabs/Hit/Open", Sparks = "Effect/Prefabs/Hit/Critical";
    private const string Confetti = "Effect/Prefabs/Gear/band";
    private const float ConfettiSize = 3, BurstSeconds = 1, BurstSize = 0.8f, Before = 0.3f;

    /// <summary>The clip that heroes have for it; who has none strikes as at the end of a row.</summary>
    private const string Own = "last-blow", Row = "attack3";

    /// <summary>Whose face lies behind what is before it, by model: so many degrees they bow over the blow.</summary>
    private static readonly Dictionary<string, float> Bows = new() { ["gw_021"] = 8, ["boss_038"] = 6, ["boss_023"] = 8, ["gw_058"] = 16 };

    private FallShot shot = FallShot.Thrust;
    private CharacterState? hero, guest;
    private ModelRenderer? own, his;
    private Bodies? bodies;
    private PoseClip? blow, fall;

    /// <summary>What both do where no blow ends it.</summary>
    private PoseClip? deed, joke;

    private EffectPlayer? arc;

    /// <summary>What he says to it.</summary>
    private string? words;

    /// <summary>Of the hero's movement: where it begins to swing, and where the weapon lands.</summary>
    private float drawn, hit;

    /// <summary>He lay as it met him: so he is seen, and struck from above.</summary>
    private bool lies;

    private float age, inFight;
    private bool hasBegun, isSwinging, hasSwung, hasLanded, hasSat, isDown, hasSpoken;
    private Spill? spill;
    private Catches? catches;
    private Salute? salute;
    private Tether? chain;
    private readonly List<SceneObject> things = [];

    /// <summary>Whose fall one sees just now.</summary>
    public static CharacterState? Beaten => SceneBaseManager.instance.Alive()?.GetComponent<LastBlow>().Alive() is { Enabled: true, hasBegun: true } moment ? moment.guest.Alive() : null;

    /// <summary>The guest has fallen by the rules; the next picture is a new one.</summary>
    public static void Show(CharacterState guest)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        var hero = CharacterManager.playerCS.Alive() is { isDie: false } steered ? steered : scene.Winners().FirstOrDefault();
        if (hero == null || hero.GetComponent<ModelRenderer>() is not { Model: not null } own || guest.GetComponent<ModelRenderer>() is not { Model: not null } his)
            return;
        var moment = scene.Object.GetOrAddComponent<LastBlow>();
        (moment.hero, moment.guest, moment.own, moment.his) = (hero, guest, own, his);
        (moment.age, moment.inFight) = (0, 0);
        (moment.isSwinging, moment.hasSwung, moment.hasLanded, moment.hasSat, moment.isDown, moment.hasBegun, moment.hasSpoken, moment.hasCompany, moment.Enabled) = (false, false, false, false, false, false, false, false, true);
        moment.lies = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, his.DrawnAt(Bone.Root))).Y < Upright;
        moment.shot = FallShot.Of(guest);
        var shoots = ShotOf(hero) is { } path && Resources.Load<Effect>(path) is { Flight: > 0 };
        if (shoots && moment.shot.EndsByShot)
            moment.shot = moment.shot with { Joke = null };
        moment.isShot = shoots && (moment.shot.Joke == null || moment.shot.IsFlat);
        moment.shot = moment.shot with { IsChop = !shoots && (moment.lies || moment.shot.IsChop), IsFromBehind = !moment.lies && moment.shot.IsFromBehind };
        moment.words = moment.shot.Words ?? (FightBubble.Standing is { IsUnread: true } said && said.Speaker == guest.Object ? said.Text : null);
        moment.blow = (moment.shot.IsChop ? own.Model.Clip(Row) : null) ?? own.Model.Clip(Own) ?? own.Model.Clip(Row) ?? own.Model.Clip("attack1") ?? own.Model.Clip("attack");
        moment.hit = moment.blow is not { Moments: [_, ..] deeds } known ? WindUp
            : known.Look is { Meets.Seen: > 0 } look ? look.Meets.Seen
            : Array.Find(deeds, static deed => deed.Deed == PoseDeed.Hit) is { Time: > 0 } lands ? lands.Time : deeds[0].Time + Flies;
        moment.drawn = moment.blow is { } strikes ? SwingsFrom(strikes.Look ?? strikes, moment.hit) : 0;
        (moment.deed, moment.joke) = moment.shot.Joke is { } both && own.Model.Clip(both.Hero.Clip) is { } does && his.Model.Clip(both.Guest.Clip) is { } answers ? (does, answers) : default;
        moment.fall = Seat.FallOf(his.Model, Bows.TryGetValue(guest.GetMobaName(), out var bows) ? bows : null);
    }

    /// <summary>When the weapon lands, or the joke.</summary>
    private float Swing => isShot ? Leaves + FliesFor : deed != null ? JokeLands : DrawsBack + Swings;

    /// <summary>How much of the swing is over.</summary>
    private float Swung => Math.Clamp((age - DrawsBack) / Swings, 0, 1);

    /// <summary>How quickly the hero's movement goes on after the blow.</summary>
    private float Pace => shot.IsChop ? 1 : FollowsThrough;

    /// <summary>So long after both halted he has come to rest, with all that is his.</summary>
    private float Rests => Falls + (shot.Catches != null ? Awaits : 0);

    private float SpeaksAt => salute != null ? Salute.Lands : deed != null ? Swing : Swing + Halt + Rests;

    /// <summary>The cut. What the blow itself did to both has been done by now, and would be seen in it.</summary>
    private void Begin(ThirdCamera camera, SceneBaseManager scene, CharacterState hero, CharacterState guest)
    {
        hasBegun = true;
        (own!.Staged, his!.Staged) = (null, null);
        scene.ClearForFall();
        if (guest.GetComponent<Boss_AI>().Alive() is { } mind)
        {
            mind.TidyUp();
            if (shot.IsSalute)
                mind.TakeOwnSize(); // up to here he was full of them
        }

        HUDAndHPBarManager.instance.Alive()?.HideAll();
        camera.BeginFall(guest, hero);
        var into = camera.IntoPicture;
        if (BossChuChang.BeforeThings(guest.Object, -into) is var aside && aside != default)
            his.Aside = aside;
        way = Maths.RightOf(into);
        bodies = scene.GetComponent<Bodies>()!;
        ground = landing = ThirdCamera.FootOf(guest.Object);
        if (CharacterManager.Steered != null)
            Time.Factor *= (1 - StaysInFight / HoldsBreath) * Math.Min(1, HoldsBreath / (Swing + Halt + Rests + Speaks));
        if (shot.IsHeld)
        {
            var links = new SceneObject("Chain", guest.Object.Parent);
            camera.LetIntoFall(links);
            chain = new Tether(links, HandInHand.Chain, Stretches);
        }

        if (shot.IsFlat)
            his.Roll(into, LiesBack, ThirdCamera.HeightOf(guest.Object) / 2, -ThirdCamera.HeightOf(guest.Object) * Lower);
        else
            his.Roll(way, 0, ThirdCamera.HeightOf(guest.Object) / 2, 0);
        if (deed != null)
            Meet(camera, hero, guest, into);
        else
            ComeToBlows(camera, hero, guest, into);
    }

    protected override void OnLateFrame()
    {
        if (own == null || his == null || hero == null || guest == null || ThirdCamera.instance.Alive() is not { } camera || UIFubenTaskDialogue.IsOpen || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene)
        {
            End();
            return;
        }

        if (!hasBegun)
        {
            inFight += Time.RealDelta;
            GameLibrary.bossBlood.Alive()?.RunDown(1 - Math.Min(1, inFight / RunsDown));
            if (inFight < StaysInFight)
                return;
            GameLibrary.bossBlood.Alive()?.Clear();
            Begin(camera, scene, hero, guest);
        }

        SceneBaseManager.FadeEffects(); // whoever goes on striking isn't seen
        if (Time.Delta > 0)
            age += Time.RealDelta;
        if ((deed == null || isShot) && !isSwinging && age >= (isShot ? Leaves : DrawsBack))
        {
            isSwinging = true;
            if (deed == null)
                Frame(camera, hit, Struck, leap); // it comes nearer with the blow, or goes along with the shot
            if (isShot)
                LetFly(hero, guest);
        }

        if (!hasSwung && salute != null && age >= Salute.Burns)
            Burn(camera, salute);
        if (isShot && hasLanded)
            arc.Alive()?.Speed = age < Swing + Halt ? Stands : 1;
        else if (age < Swing + Halt || salute != null)
            arc.Alive()?.Advance(Time.RealDelta - Time.Delta); // as quickly as ever
        if (!hasLanded && age >= Swing)
            Land(camera);
        if (!hasCompany && salute == null && catches == null && age >= ComesAt)
            CallFriends(camera, scene);
        if (!hasSat && age >= Swing + Halt + Falls)
            Sit(camera);
        if (!hasSpoken && age >= SpeaksAt)
            Speak(camera, guest);
        if (age > Swing + Halt + Math.Max(words == null ? Falls + Seen : deed != null ? Speaks : Rests + Speaks, salute != null ? Salute.Lands + Speaks : catches?.Takes ?? 0) && CharacterManager.Steered != null)
            Time.Factor = 1;
        Draw(camera);
    }

    private void Burn(ThirdCamera camera, Salute rocket)
    {
        hasSwung = true;
        FightSounds.Say("big-one");
        camera.DoShake(Quake);
        (arc = Flash(Confetti, his!.Face)).Alive()?.Size = ConfettiSize;
        deed = own!.Model!.Clip("hurray") ?? deed;
        camera.FrameFall([.. seen, .. rocket.Seen], false, Height);
    }

    /// <summary>He has come down on the ground.</summary>
    private void Sit(ThirdCamera camera)
    {
        hasSat = true;
        if (joke != null && !shot.IsFlat)
            return;
        Rolling.Dust(landing);
        camera.DoShake(Thud);
    }

    private void Speak(ThirdCamera camera, CharacterState guest)
    {
        hasSpoken = true;
        if (salute != null)
            camera.FrameFall([.. seen, .. salute.Standing, his!.Face + Vector3.UnitY * (2 * WordsRoom)], false, Height);
        if (words != null)
            SceneUIManager.instance.Alive()?.Hear(guest.Object, words, Speaks);
    }

    protected override void OnDestroyed() => End();

    /// <summary>Both keep what they do until they do something else.</summary>
    internal void End()
    {
        if (!Enabled)
            return;
        if (own.Alive() is { } struck)
            (struck.Staged, struck.Rested, struck.Turned, struck.Mien, struck.Restraint) = (null, 0, 0, default, 0);
        if (his.Alive() is { } fallen)
        {
            fallen.Object.Rotation *= Maths.Turn(fallen.Turned, Vector3.UnitY); // he still looks there when others cheer
            (fallen.Turned, fallen.Rested, fallen.Gaze, fallen.Shape, fallen.Mien) = (0, 0, null, null, default);
        }

        foreach (var thing in things)
        {
            if (shot.Holds > 0)
                thing.Alive()?.LocalScale *= shot.Holds;
            else
                thing.Alive()?.Destroy();
        }

        things.Clear();
        LetFriendsGo();
        SceneUIManager.instance.Alive()?.HideUI();

        CatchCake();
        spill?.End();
        catches?.End();
        salute?.End();
        chain?.LetGo();
        (spill, catches, salute, chain) = (null, null, null, null);
        ThirdCamera.instance.Alive()?.EndFall();
        Enabled = false;
    }

    /// <summary>Whoever lies there as a mat is beaten like one: up, and down again in a cloud of dust.</summary>
    private float Flop(float since) => hasLanded ? Maths.Thrown(Math.Clamp(since / (Halt + Falls), 0, 1)) * FlopsHigh * ThirdCamera.HeightOf(guest!.Object) : 0;

    private void Beat(ThirdCamera camera)
    {
        Rolling.Dust(ground);
        his!.Rim(RimSeconds);
        camera.DoShake(Quake);
        FightSounds.Tell("open-struck", guest!);
    }

    /// <summary>He goes flying, and comes down on his seat.</summary>
    /// <returns>How high he is.</returns>
    private float Tumble(float after)
    {
        var (tall, gone) = (ThirdCamera.HeightOf(guest!.Object), Math.Min(1, after / Falls));
        var pressedAt = after < Rests ? Falls : Rests;
        var longer = !hasLanded ? 0
            : gone == 1 ? -OnGround * MathF.Exp(-Calm * (after - pressedAt)) * MathF.Cos(Quiver * (after - pressedAt))
            : !shot.IsChop || lies ? 0
            : after < FlatSeconds ? Maths.Lerp(-Pressed, -Flat, after / FlatSeconds)
            : Maths.Lerp(-Flat, Long, Maths.Smooth(Math.Min(1, (after - FlatSeconds) / FlatSeconds))) * (1 - gone);
        his!.Shape = Matrix4x4.CreateScale(1 - longer / 2, 1 + longer, 1 - longer / 2);
        if (lies || !shot.IsChop)
            his.Roll(way, gone < 1 ? Maths.Lerp(lies ? LiesAt : 0, 1, Maths.Smooth(gone)) : 0, tall / 2, -lowered * Math.Max(0, 1 - GetsOff * gone));
        return Maths.Thrown(gone) * High * tall * (shot.IsChop && !lies ? 0.6f : 1);
    }

    private void Draw(ThirdCamera camera)
    {
        var after = Math.Max(0, age - Swing - Halt);
        if (deed != null && !(isShot && age < Swing))
            own!.Staged = (deed, hasSwung ? (age - Salute.Burns) % deed.Length : shot.Joke!.Value.Hero.At(age - Swing));
        else if (blow != null)
            own!.Staged = deed == null && isShot && after > 0 ? RunsUp(after) : (blow.Look ?? blow, BlowsTime(after));
        if (joke != null)
            his!.Staged = (joke, shot.Joke!.Value.Guest.At(age - Swing));
        else if (after >= Rests && shot.Catches is { } holds && his!.Model!.Clip(holds.Clip) is { } proud)
            (his.Staged, his.Mien) = ((proud, holds.At(after - Rests)), Mien.Named("beaming"));
        else if (fall != null)
            his!.Staged = (fall, hasLanded ? Struck + after * (FallEnds / Falls) : 0);
        var up = shot.IsFlat ? Flop(age - Swing) : joke == null && fall != null ? Tumble(after) : 0;
        if (his!.Staged is var (does, time) && bodies != null)
            bodies.LeapForFall(guest!, Vector3.Lerp(ground, landing, Math.Min(1, after / Falls)) + Vector3.UnitY * (up + LiftOf(does, time)));
        spill?.Draw(after);
        catches?.Draw(after);
        if (catches?.Cut(after) is { } faces)
        {
            camera.Cut();
            camera.FrameFall(faces, true, Height);
        }

        salute?.Draw(age);
        chain?.Thread(() => own!.LeftHand, [Tether.On(guest!.Object, Bone.HandL)], hasLanded && after < Falls ? 0 : Slack, ground.Y);
        DrawCake(camera, after);
        DrawFriends(camera);
        Face(camera, deed != null ? FallenAside : Maths.Lerp(StruckAside, FallenAside, Maths.Smooth(Math.Min(1, after / Falls))));
        if (after > 0 && !isDown && deed == null)
        {
            isDown = true;
            Frame(camera, hit + HeroRests, GuestRests, 0);
        }

        if (deed == null)
        {
            var (top, down) = (stand + Vector3.UnitY * leap, Math.Min(1, after / Lands));
            bodies.Alive()?.LeapForFall(hero!, isShot ? Vector3.Lerp(start, stand, RunUp(after)) : after > 0 ? Vector3.Lerp(top, stand, down * down) : Vector3.Lerp(start, top, Swung * Swung));
        }

        his!.Peace = deed != null ? 1 : Maths.Smooth(Math.Clamp((after - Rests) / ClearsUp, 0, 1));
        his.Contour = Colour.Clear;
        own!.Mien = own.Mien.Towards(Mien.Named(isShot && age < Swing || deed == null && age < Swing + Halt + Falls / 2 ? "fierce" : "beaming"), 1 - MathF.Exp(-Changes * Time.RealDelta));
        own!.Gaze = Vector3.Lerp(his!.Face, camera.Object.Position, deed != null ? LooksOutInPeace : LooksOutStriking);
        own.Restraint = deed != null ? 0 : Maths.Smooth(Math.Clamp((after - Falls) / ClearsUp, 0, 1)); // out of the blow, with their hands down
        own.Rested = after - (deed == null && blow != null ? ((blow.Look ?? blow).Length - hit) / Pace : 0);
        if (deed == null && after > Falls)
            (his.Gaze, his.Rested) = (cake.Alive()?.Position ?? Vector3.Lerp(own.Face, camera.Object.Position, LooksOut), after - Falls);
    }

    /// <summary>The moment of the hero's movement that one sees: they draw back ever more slowly, and are fastest as the weapon lands.</summary>
    private float BlowsTime(float after)
    {
        var back = 1 - Math.Min(1, age / DrawsBack);
        return back > 0 ? drawn - Math.Min(WindUp, drawn) * back * back : Maths.Lerp(drawn, hit, Swung * Swung) + after * Pace;
    }

    /// <summary>The last moment before a blow in which the weapon is still behind them.</summary>
    private static float SwingsFrom(PoseClip movement, float hit)
    {
        var keys = movement.Keys;
        var last = 0;
        while (last < keys.Length - 1 && keys[last + 1].Time < hit)
            last++;
        while (last > 0 && keys[last].IsBlow)
            last--;
        return keys[last].Time;
    }

    /// <summary>The weapon arrives.</summary>
    private void Land(ThirdCamera camera)
    {
        hasLanded = true;
        if (salute != null)
            return;
        if (shot.IsFlat)
            Beat(camera);
        if (joke != null)
        {
            FightSounds.Tell("spring", guest);
            his!.Shake(Vector3.Zero, 0, Up);
            return;
        }

        if (shot.Catches != null)
            LoseCake(camera);
        else if ((catches = Catches.Begin(his!, own!, landing, way, camera.IntoPicture)) == null)
            spill = new Spill(his!, landing, way, camera.IntoPicture);
        if (catches != null && CharacterManager.Steered != null)
            Time.Factor *= Math.Min(1, HoldsBreath / (Swing + Halt + catches.Takes + Seen));
        his!.Shake(way * Thrown, 0, Up);
        his.Rim(RimSeconds);
        camera.Push(way * (Kick / 4), Kick); // more would cut whoever stands at the edge
        camera.DoShake(Quake);
        FightSounds.Tell("open-struck", guest);
        // It bursts where he is struck, on the side from which it came. Nothing covers their faces.
        var into = camera.IntoPicture;
        var place = ground + way * side + Vector3.UnitY * meets - into * Before;
        foreach (var path in (ReadOnlySpan<string>)[Burst, Sparks])
        {
            if (Flash(path, place) is { } flash)
                (flash.Size, flash.InRealTime) = (BurstSize, true); // it is over as he flies off
        }
    }

    private EffectPlayer? Flash(string path, Vector3 place)
    {
        if (!Resources.Exists(path) || EffectPool.Instance.Spawn(path, place, own!.Object.Rotation, EffectManager.EffectNip) is not { } flash)
            return null;
        EffectPool.Instance.Despawn(flash, BurstSeconds, true);
        if (flash.GetComponent<EffectPlayer>() is not { } player)
            return null;
        (player.Caster, player.Target, player.Side) = (null, null, EffectSide.Any);
        return player;
    }
}
