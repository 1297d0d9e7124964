using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A guest's last blow is what one has fought for. Whoever or whatever struck it, one sees the player's hero and him with their faces to the player, both large, and nobody and
/// nothing else: how, says his own <see cref="FallShot"/>. It ends with the first word, or with the victory. Only the picture knows of it.
/// </summary>
[StageOrder(-2)]
internal sealed class LastBlow : Component
{
    /// <summary>Seconds as the player counts them: until the weapon lands, for how long both halt then, and until he lies there.</summary>
    private const float Swing = 0.34f, Halt = 0.4f, Falls = 0.75f;

    /// <summary>So long the world holds its breath anyway: where there is more to be seen it does so for longer.</summary>
    private const float HoldsBreath = 3.3f;

    /// <summary>From so long before the blow one sees the hero's movement, and how much slower it goes on.</summary>
    private const float WindUp = 0.22f, FollowsThrough = 0.45f;

    /// <summary>Whoever has sat for so long has been seen: time goes on as ever.</summary>
    private const float Seen = 0.15f;

    /// <summary>So much nearer to the player the hero stands: more before somebody tall, or they would look small.</summary>
    private const float Nearer = 0.35f, NearerTall = 0.8f, Tall = 1.5f;

    /// <summary>Whose chest, as a share of his height, is higher above the weapon than this is struck in a leap, up to so high. Of the ground below it one sees that share.</summary>
    private const float Chest = 0.58f, Reachable = 0.45f, HighestLeap = 1, GroundBelow = 0.25f;

    /// <summary>Who chops comes down on his head, from higher up.</summary>
    private const float Crown = 0.85f, HighestChop = 1.6f;

    /// <summary>In so many moments of their movements one asks what room they take.</summary>
    private const int Moments = 6;

    /// <summary>A leap begins so far down, and ends so soon after the blow.</summary>
    private const float LeapBegins = 0.75f, Lands = 0.3f;

    /// <summary>What stands out from him within so much of the weapon's height is what it meets.</summary>
    private const float BladesRoom = 0.35f;

    /// <summary>When both have come to rest, in the movement of each.</summary>
    private const float HeroRests = 0.6f, GuestRests = 1.3f;

    /// <summary>An arrow has to be seen to fly.</summary>
    private const float ArrowsWay = 0.6f;

    /// <summary>A blade goes so far beyond his side, or it wouldn't seem to meet him.</summary>
    private const float Deep = 0.35f;

    /// <summary>Degrees beside the player at which they look, towards each other: the hero, the hero where no blow ends it, the guest, and the guest as he goes down.</summary>
    private const float HeroAside = 66, MeetsAside = 50, GuestAside = 40, FallenAside = 20;

    /// <summary>From so many degrees above them one looks at it; at a blow from above from lower down.</summary>
    private const float Height = 6, ChopHeight = 2;

    /// <summary>So far from him towards the player the hero looks.</summary>
    private const float LooksOut = 0.3f, LooksOutInPeace = 0.62f;

    /// <summary>Of his fall: when he has been struck, and how much of it is left then.</summary>
    private const float Struck = 0.1f, FallEnds = 0.7f;

    /// <summary>Of a shot's movement so much is over when it lands.</summary>
    private const float Flies = 0.08f;

    /// <summary>From so near an arc of the size that fights need would hide them both; an arrow has to be seen.</summary>
    private const float ArcSize = 0.4f, ArrowSize = 0.7f;

    /// <summary>So slowly an arrow goes on while both halt.</summary>
    private const float Stands = 0.1f;

    /// <summary>So long one reads what he says to it, once he has come to rest.</summary>
    private const float Speaks = 1.9f;

    /// <summary>So quickly his face clears up, once it is over.</summary>
    private const float ClearsUp = 0.35f;

    /// <summary>What he says stands over his head, not before his face.</summary>
    private const float WordsRoom = 0.45f;

    private const float Thrown = 0.15f, Up = 0.1f, RimSeconds = 0.08f, Kick = 0.35f;
    /// <summary>As the blow lands his bar runs empty so fast.</summary>
    private const float Drains = 0.3f;

    /// <summary>So long one goes on seeing the fight itself: what has ended it, and how his bar runs down.</summary>
    private const float StaysInFight = 0.45f, RunsDown = 0.35f;

    private const int Quake = 6;
    private const string Burst = "Effect/Prefabs/Hit/Open", Sparks = "Effect/Prefabs/Hit/Critical";
    private const string Confetti = "Effect/Prefabs/Gear/band";
    private const float ConfettiSize = 3, BurstSeconds = 1, BurstSize = 0.8f, Before = 0.3f, Skin = 0.55f;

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

    /// <summary>From the hero to him.</summary>
    private Vector3 way;

    /// <summary>Where the guest stands.</summary>
    private Vector3 ground;

    /// <summary>Of the hero's weapon as it lands, from their feet.</summary>
    private Vector3 tip;

    /// <summary>Where the hero stands, and from how high above it they strike.</summary>
    private Vector3 stand;
    private float leap;

    /// <summary>So high above the ground he is as he is struck.</summary>
    private float low;

    /// <summary>All that has to be in the picture.</summary>
    private readonly List<Vector3> seen = [];
    private float hit, age, inFight;
    private bool hasBegun, hasSwung, hasLanded, hasSat, isDown, hasSpoken;
    private Spill? spill;
    private Salute? salute;
    private readonly List<SceneObject> things = [];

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
        (moment.hasSwung, moment.hasLanded, moment.hasSat, moment.isDown, moment.hasBegun, moment.hasSpoken, moment.Enabled) = (false, false, false, false, false, false, true);
        moment.shot = FallShot.Of(guest);
        moment.words = moment.shot.Words ?? (FightBubble.Standing is { IsUnread: true } said && said.Speaker == guest.Object ? said.Text : null);
        moment.blow = (moment.shot.IsChop && !own.Model.Skeleton.HasBow ? own.Model.Clip(Row) : null) ?? own.Model.Clip(Own) ?? own.Model.Clip(Row) ?? own.Model.Clip("attack1") ?? own.Model.Clip("attack");
        moment.hit = moment.blow?.Moments is [_, ..] deeds ? Array.Find(deeds, static deed => deed.Deed == PoseDeed.Hit) is { Time: > 0 } lands ? lands.Time : deeds[0].Time + Flies : WindUp;
        (moment.deed, moment.joke) = moment.shot.Joke is { } both && own.Model.Clip(both.Hero.Clip) is { } does && his.Model.Clip(both.Guest.Clip) is { } answers ? (does, answers) : default;
        moment.fall = Seat.FallOf(his.Model, Bows.TryGetValue(guest.GetMobaName(), out var bows) ? bows : null);
    }

    /// <summary>When the way of the weapon through the air, or what is shot, begins to be seen; never if the movement doesn't say so.</summary>
    private float Leaves => deed == null && blow != null && Array.Find(blow.Moments, static deed => deed.Deed == PoseDeed.Cast) is { Time: > 0 } leaves ? Swing - (hit - leaves.Time) * (Swing / WindUp) : float.MaxValue;

    /// <summary>An arrow: it stands at the guest while both halt.</summary>
    private bool IsShot => deed == null && blow?.Name == Own && Leaves < Swing;

    private float SpeaksAt => salute != null ? Salute.Lands : deed != null ? Swing : Swing + Halt + Falls;

    /// <summary>The cut. What the blow itself did to both has been done by now, and would be seen in it.</summary>
    private void Begin(ThirdCamera camera, SceneBaseManager scene, CharacterState hero, CharacterState guest)
    {
        hasBegun = true;
        (own!.Staged, his!.Staged) = (null, null);
        scene.ClearForFall();
        HUDAndHPBarManager.instance.Alive()?.HideAll();
        camera.BeginFall(guest, hero);
        var into = camera.IntoPicture;
        if (BossChuChang.BeforeThings(guest.Object, -into) is var aside && aside != default)
            his.Aside = aside;
        way = Maths.RightOf(into);
        bodies = scene.GetComponent<Bodies>()!;
        ground = ThirdCamera.FootOf(guest.Object);
        if (CharacterManager.Steered != null)
            Time.Factor *= 1 - StaysInFight / HoldsBreath;
        StandUp();
        if (deed != null)
        {
            Meet(camera, hero, guest, into);
            return;
        }

        Face(camera, GuestAside);
        tip = (blow == null ? Vector3.UnitZ : own.Model!.TipAt(blow.Look ?? blow, hit)) * hero.Object.LocalScale.X;
        var tall = ThirdCamera.HeightOf(guest.Object);
        low = Math.Max(0, Framing.Corners(his, fall, Struck, Vector3.Zero).Min(static corner => corner.At.Y)); // of whoever flies
        leap = low + tall * (shot.IsChop ? Crown : Chest) - tip.Y is var above && above > Reachable ? Math.Min(above, shot.IsChop ? HighestChop : HighestLeap) : 0;
        var side = 0f;
        foreach (var (bone, at) in Framing.Corners(his, fall, Struck, Vector3.Zero))
        {
            if (bone is not (Bone.HandR or Bone.HandL) && Math.Abs(at.Y - tip.Y - leap) < BladesRoom)
                side = Math.Max(side, -Vector3.Dot(at, way));
        }

        side = Math.Min(side, his.Model!.Girth * guest.Object.LocalScale.X); // arms and wings are no place to strike him
        stand = bodies.StandForFall(hero, guest, into, side + tip.Z * MathF.Sin(HeroAside * Maths.Radians) + (IsShot ? ArrowsWay : shot.IsChop ? 0 : -Deep), Nearer + NearerTall * Math.Clamp(tall - Tall, 0, 1));
        way = Vector3.Normalize((his.Foot - stand) with { Y = 0 });
        Face(camera, GuestAside);
        Frame(camera, hit, Struck, leap);
    }

    /// <summary>Both are seen as large as they have room in these moments of their movements. Of somebody tall one sees what lies above the leap.</summary>
    private void Frame(ThirdCamera camera, float heros, float guests, float up)
    {
        seen.Clear();
        foreach (var (_, at) in Framing.Corners(own!, blow?.Look ?? blow, heros, stand + Vector3.UnitY * up))
            seen.Add(at);
        var lowest = stand.Y + (shot.IsChop ? 0 : up * (1 - GroundBelow));
        foreach (var (_, at) in Framing.Corners(his!, fall, guests, his!.Foot))
            seen.Add(at with { Y = Math.Max(at.Y, lowest) });
        if (guest!.GetComponent<Boss_AI>() is { Wears: > 0 and var above })
            seen.Add(his.Foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + above / 2));
        seen.AddRange(spill?.Seen ?? []);
        if (hasLanded) // he has still to go down there
            seen.AddRange(Framing.Corners(his, fall, Struck, his.Foot).Select(static corner => corner.At));
        if (words != null)
            seen.Add(his.Foot + Vector3.UnitY * (ThirdCamera.HeightOf(guest.Object) + WordsRoom));
        camera.FrameFall(seen, !hasLanded, shot.IsChop ? ChopHeight : Height);
    }

    /// <summary>Whoever is struck on his back is up again.</summary>
    private void StandUp() => his!.Roll(way, 0, ThirdCamera.HeightOf(guest!.Object) / 2, 0);

    /// <summary>What it took to outwit him is there, too.</summary>
    private void Bring(CharacterState guest)
    {
        foreach (var (name, size, at, bone) in shot.Things)
        {
            if (Resources.Load<Model>("models/" + name) is not { } model)
                continue;
            var made = new SceneObject(name, guest.Object) { Layer = guest.Object.Layer, LocalScale = new Vector3(size / guest.Object.WorldScale.X) };
            var looks = made.AddComponent<ModelRenderer>();
            (looks.Model, looks.MayHide) = (model, shot.Holds > 0); // whoever stands in it is seen in it
            made.Position = his!.Foot + at;
            if (bone is { } on)
                Stuck.On(his, on, made, at);
            things.Add(made);
            foreach (var side in (ReadOnlySpan<float>)[-size, size])
                seen.Add(made.Position + way * (side * model.Plain.High.X));
            seen.Add(made.Position + Vector3.UnitY * (size * model.Plain.High.Y));
        }
    }

    /// <summary>Nobody strikes at him here: they stand as near to each other as they have room, and the picture rests.</summary>
    private void Meet(ThirdCamera camera, CharacterState hero, CharacterState guest, Vector3 into)
    {
        var (does, answers) = shot.Joke!.Value;
        leap = 0;
        way = -way;
        Face(camera, FallenAside);
        (float, float) heros = (does.Lands, does.Rests), guests = (answers.Lands, answers.Rests);
        var room = Half(own!, deed, heros, way) + Half(his!, joke, guests, -way) + (shot.IsSalute ? Salute.Fuse : 0);
        var tall = ThirdCamera.HeightOf(guest.Object);
        stand = bodies!.StandForFall(hero, guest, into, room, Nearer + NearerTall * Math.Clamp(tall - Tall, 0, 1), isRight: true);
        way = Vector3.Normalize((his!.Foot - stand) with { Y = 0 });
        Face(camera, FallenAside);
        seen.Clear();
        Bring(guest);
        if (shot.IsSalute)
        {
            salute = new Salute(his, stand, into);
            Time.Factor *= Math.Min(1, HoldsBreath / (Salute.Lands + Speaks));
        }

        for (var i = 0; i < Moments; i++)
        {
            var share = i / (Moments - 1f);
            seen.AddRange(Framing.Corners(own!, deed, Maths.Lerp(heros.Item1, heros.Item2, share), stand).Select(static corner => corner.At));
            seen.AddRange(Framing.Corners(his, joke, Maths.Lerp(guests.Item1, guests.Item2, share), Vector3.Zero).Select(corner => his.Foot + corner.At));
        }

        if (words != null && salute == null)
            seen.Add(seen.MaxBy(static at => at.Y) + Vector3.UnitY * WordsRoom);
        camera.FrameFall(seen, true, Height);

        static float Half(ModelRenderer body, PoseClip? clip, (float, float) times, Vector3 to) => Math.Max(
            Framing.Corners(body, clip, times.Item1, Vector3.Zero).Max(corner => Vector3.Dot(corner.At, to)), Framing.Corners(body, clip, times.Item2, Vector3.Zero).Max(corner => Vector3.Dot(corner.At, to)));
    }

    private void Face(ThirdCamera camera, float guestAside)
    {
        Turn(own!, way, deed != null ? MeetsAside : HeroAside, camera);
        Turn(his!, shot.IsFromBehind ? way : -way, guestAside, camera);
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
            GameLibrary.bossBlood.Alive()?.RunDown(1 - Math.Min(1, inFight / RunsDown), deed != null);
            if (inFight < StaysInFight)
                return;
            Begin(camera, scene, hero, guest);
        }

        SceneBaseManager.FadeEffects(); // whoever goes on striking isn't seen
        if (Time.Delta > 0)
            age += Time.RealDelta;
        if (!hasSwung && age >= Leaves)
        {
            // What the weapon leaves in the air, or sends.
            hasSwung = true;
            if (hero.emission.Alive() is { } emission && Flash(emission.GetEffectResourceRoot() + emission.GetSkillName(Row, null), own.Foot) is { } arc)
                (arc.Caster, arc.Target, arc.Size, this.arc) = (own, guest.Object, IsShot ? ArrowSize : ArcSize, arc);
        }

        if (!hasSwung && salute != null && age >= Salute.Burns)
        {
            hasSwung = true;
            FightSounds.Say("big-one");
            camera.DoShake(Quake);
            (arc = Flash(Confetti, his.Face)).Alive()?.Size = ConfettiSize;
            deed = own.Model!.Clip("hurray") ?? deed;
            camera.FrameFall([.. seen, .. salute.Seen], false, Height);
        }

        if (IsShot && hasLanded)
            arc.Alive()?.Speed = age < Swing + Halt ? Stands : 1;
        else if (age < Swing + Halt || salute != null)
            arc.Alive()?.Advance(Time.RealDelta - Time.Delta); // as quickly as ever
        if (!hasLanded && age >= Swing)
            Land(camera);
        if (!hasSat && age >= Swing + Halt + Falls)
        {
            hasSat = true;
            if (joke == null)
            {
                Rolling.Dust(his.Foot);
                camera.DoShake(1);
            }
        }

        if (!hasSpoken && age >= SpeaksAt)
        {
            hasSpoken = true;
            if (salute != null)
                camera.FrameFall([.. seen, .. salute.Standing, his.Face + Vector3.UnitY * (2 * WordsRoom)], false, Height);
            if (words != null)
                SceneUIManager.instance.Alive()?.Hear(guest.Object, words, Speaks);
        }

        if (age < Swing + Halt && deed == null)
            GameLibrary.bossBlood.Alive()?.RunOut(1 - Math.Clamp((age - Swing) / Drains, 0, 1));
        if (age > Swing + Halt + Math.Max(words == null ? Falls + Seen : deed != null ? Speaks : Falls + Speaks, salute != null ? Salute.Lands + Speaks : spill?.Takes ?? 0) && CharacterManager.Steered != null)
            Time.Factor = 1;
        Draw(camera);
    }

    protected override void OnDestroyed() => End();

    /// <summary>Both keep what they do until they do something else.</summary>
    private void End()
    {
        if (!Enabled)
            return;
        own.Alive()?.Staged = null;
        own.Alive()?.Turned = 0;
        if (his.Alive() is { } fallen)
        {
            fallen.Object.Rotation *= Maths.Turn(fallen.Turned, Vector3.UnitY); // he still looks there when others cheer
            fallen.Turned = 0;
        }

        foreach (var thing in things)
        {
            if (shot.Holds > 0)
                thing.Alive()?.LocalScale *= shot.Holds;
            else
                thing.Alive()?.Destroy();
        }

        things.Clear();
        SceneUIManager.instance.Alive()?.HideUI();

        spill?.End();
        salute?.End();
        (spill, salute) = (null, null);
        ThirdCamera.instance.Alive()?.EndFall();
        Enabled = false;
    }

    /// <summary>Of his body in a moment of a movement, seen from his feet: nobody sinks into the ground further than he stands in it.</summary>
    private float LowestOf(PoseClip? clip, float time) => Framing.Corners(his!, clip, time, Vector3.Zero).Min(static corner => corner.At.Y);

    private void Draw(ThirdCamera camera)
    {
        var after = Math.Max(0, age - Swing - Halt);
        if (deed != null)
            own!.Staged = (deed, hasSwung ? (age - Salute.Burns) % deed.Length : shot.Joke!.Value.Hero.At(age - Swing));
        else if (blow != null)
            own!.Staged = (blow.Look ?? blow, hit + (age < Swing ? (age - Swing) * (WindUp / Swing) : after * (shot.IsChop ? 1 : FollowsThrough)));
        if (joke != null)
            his!.Staged = (joke, shot.Joke!.Value.Guest.At(age - Swing));
        else if (fall != null)
            his!.Staged = (fall, hasLanded ? Struck + after * (FallEnds / Falls) : 0);
        if (his!.Staged is var (does, time) && bodies != null)
            bodies.LeapForFall(guest!, ground + Vector3.UnitY * Math.Max(0, Math.Min(0, LowestOf(null, 0)) - LowestOf(does, time)));
        spill?.Draw(after);
        salute?.Draw(age);
        Face(camera, deed != null ? FallenAside : Maths.Lerp(GuestAside, FallenAside, Maths.Smooth(Math.Min(1, after / Falls))));
        if (after > 0 && !isDown && deed == null)
        {
            isDown = true;
            Frame(camera, hit + HeroRests, GuestRests, 0);
        }

        if (leap > 0)
        {
            var down = Math.Min(1, after / Lands);
            bodies.Alive()?.LeapForFall(hero!, stand + Vector3.UnitY * (leap * (after > 0 ? 1 - down * down : Maths.Lerp(LeapBegins, 1, Maths.Smooth(Math.Min(1, age / Swing))))));
        }

        his!.Peace = deed != null ? 1 : Maths.Smooth(Math.Clamp((after - Falls) / ClearsUp, 0, 1));
        his.Contour = Colour.Clear;
        own!.Gaze = Vector3.Lerp(his!.Face, camera.Object.Position, deed != null ? LooksOutInPeace : LooksOut);
    }

    /// <param name="aside">So many degrees beside the player they look, towards the other.</param>
    private static void Turn(ModelRenderer body, Vector3 to, float aside, ThirdCamera camera)
    {
        var player = Maths.Bearing(-camera.IntoPicture);
        body.Turned = MathF.IEEERemainder(player + aside * MathF.Sign(MathF.IEEERemainder(Maths.Bearing(to) - player, 360)) - Maths.Bearing(body.Object.Forward), 360);
    }

    /// <summary>The weapon arrives.</summary>
    private void Land(ThirdCamera camera)
    {
        hasLanded = true;
        if (salute != null)
            return;
        if (joke != null)
        {
            FightSounds.Tell("spring", guest);
            his!.Shake(Vector3.Zero, 0, Up);
            return;
        }

        spill = new Spill(his!, way, camera.IntoPicture);
        if (spill.Takes > 0 && CharacterManager.Steered != null)
            Time.Factor *= Math.Min(1, HoldsBreath / (Swing + Halt + spill.Takes + Seen));
        his!.Shake(way * Thrown, 0, Up);
        his.Rim(RimSeconds);
        camera.Push(way * (Kick / 4), Kick); // more would cut whoever stands at the edge
        camera.DoShake(Quake);
        FightSounds.Tell("open-struck", guest);
        // It bursts where he is struck, on the side from which it came. Nothing covers their faces.
        var into = camera.IntoPicture;
        var tall = ThirdCamera.HeightOf(his.Object);
        var place = his.Foot - way * (his.Model!.Girth * his.Object.LocalScale.X * Skin) + Vector3.UnitY * Math.Clamp(tip.Y + leap, low + tall * Chest / 2, low + tall * Crown) - into * Before;
        foreach (var path in (ReadOnlySpan<string>)[Burst, Sparks])
        {
            if (Flash(path, place) is { } flash)
                flash.Size = BurstSize;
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
