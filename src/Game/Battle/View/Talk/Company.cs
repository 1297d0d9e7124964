using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever stands by while people talk: one tells it with their hands, the others look where they point, and answer in their own way.</summary>
internal sealed class Company
{
    private const float Earshot = 4.5f;

    /// <summary>Who stands no further away than this belongs to the talk.</summary>
    private const float Circle = 2.6f;

    /// <summary>So long after a gesture begins who is meant answers it, and then somebody else; so long all eyes are where it points.</summary>
    private const float Answering = 1.1f, Joining = 2, Looking = 0.25f, Looked = 1.5f;

    /// <summary>Who listens notices late who speaks or what they show, each a little later than the last.</summary>
    private const float Noticing = 0.18f, NextNotices = 0.13f;

    /// <summary>Who listens makes a small gesture: the speaker's is the one to see.</summary>
    private const float Small = 0.6f;

    /// <summary>Nobody holds a gesture for longer; with a quiet line they stay in it.</summary>
    private const float LongestHold = 1.3f, LongestQuietly = 5;

    /// <summary>A gesture takes the speaker's face no further than this share of their height, and turns it by no more than so many radians: it stays in the picture, and below a brim.</summary>
    private const float FaceGoes = 0.13f, FaceTurns = 0.3f;

    /// <summary>The same for whoever wears what a fight has left on their head: it would sink over their eyes.</summary>
    private const float TurnsUnderBrim = 0.07f;

    /// <summary>Whoever has a bow in the hand that speaks lifts it no further: it would lie across their face.</summary>
    private const float WithBow = 0.3f;

    private const float Cheat = 0.65f;

    /// <summary>So long lips need from shut to wide open.</summary>
    private const float Lips = 0.09f;

    /// <summary>How soon a face changes.</summary>
    private const float Changes = 9;

    /// <summary>What whoever listens shows to what a speaker feels; to all else they are calm.</summary>
    private static readonly Dictionary<string, string> Shared = new()
    {
        ["glad"] = "glad", ["warm"] = "warm", ["sad"] = "sad", ["shy"] = "warm", ["cross"] = "curious", ["afraid"] = "curious", ["amazed"] = "curious", ["sly"] = "curious",
    };

    /// <summary>How everybody stands while they take part.</summary>
    private const string Attending = "attend";

    /// <summary>Over a larger distance nothing is handed over.</summary>
    private const float ArmsLength = 1.8f;

    /// <summary>Where something is that one points at: so far away and so high, above, and on the ground.</summary>
    private const float Far = 8, High = 1.6f, Above = 5, AtFeet = 0.7f;

    /// <summary>Who begins to speak looks up so steeply, for so long.</summary>
    private const float Upwards = 0.4f, Finding = 0.45f;

    /// <summary>What hands do while a sentence goes on.</summary>
    private static readonly string[] Going = ["talk2", "talk"];

    /// <summary>What is a movement rather than a pose: it ends, and isn't held.</summary>
    private static readonly string[] Moving = ["nod", "no", "laugh", "wave", "pat", "thanks", "give", "take"];

    /// <summary>How who is meant answers a gesture, and how somebody else does; never as the speaker, nor as each other.</summary>
    private static readonly Dictionary<string, (string Meant, string Other)> Answers = new()
    {
        ["ask"] = ("ponder", "lean"), ["exclaim"] = ("startle", "wonder"), ["shrug"] = ("wonder", "muse"), ["count"] = ("nod", "lean"), ["point"] = ("nod", "wonder"),
        ["floor"] = ("lean", "nod"), ["sky"] = ("wonder", "nod"), ["span"] = ("startle", "wonder"), ["give"] = ("take", "nod"), ["laugh"] = ("nod", "lean"), ["blush"] = ("nod", "wonder"), ["sigh"] = ("pat", "nod"),
        ["no"] = ("wonder", "nod"), ["hush"] = ("lean", "wonder"), ["thanks"] = ("nod", "lean"), ["phew"] = ("nod", "wonder"), ["shout"] = ("startle", "lean"), ["wave"] = ("wave", "nod"),
        ["startle"] = ("wonder", "lean"), ["pat"] = ("thanks", "nod"), ["read"] = ("lean", "ponder"), ["nod"] = ("lean", "wonder"), ["lean"] = ("wonder", "nod"), ["wonder"] = ("nod", "lean"),
    };

    /// <summary>What listeners have to choose from when they have just done what would come next.</summary>
    private static readonly string[] Listening = ["nod", "wonder", "lean", "ponder"];

    private readonly List<(float At, ModelRenderer Who, string How, float Share)> answers = [];
    private readonly List<(float At, ModelRenderer Who, Vector3? There)> glances = [];

    /// <summary>What each of them did last.</summary>
    private readonly Dictionary<ModelRenderer, string> done = [];
    private Vector3? sight;
    private float seenAt;
    private bool areEyesAway, isQuiet;
    private int turn;
    private Held? held;
    private HandInHand? hands;
    private OnParade? parade;

    private readonly Cadence cadence = new();
    private readonly List<ModelRenderer> near = [];
    private readonly List<Visitor> visitors = [];
    private ModelRenderer? speaker, before;

    /// <summary>Until it ends, eyes belong to the talk.</summary>
    public static bool IsTalking { get; private set; }

    /// <summary>Who speaks stands in the picture: it needs no room for their portrait.</summary>
    public static bool IsSpeakerSeen => Speaking != null;

    /// <summary>Whom one hears and sees; null while only a voice speaks.</summary>
    public static ModelRenderer? Speaking { get; private set; }

    /// <summary>What the speaker feels, by its name in <see cref="Mien"/>.</summary>
    public static string Feels { get; private set; } = "";

    /// <summary>Somebody begins to speak. In town who isn't there comes over for it, elsewhere they are only heard.</summary>
    /// <returns>Whether one sees them.</returns>
    public bool Hear(Speaker who)
    {
        var isFirst = !IsTalking;
        ModelRenderer[] listened = [.. near];
        answers.Clear();
        glances.Clear();
        (sight, areEyesAway) = (null, false);
        (IsTalking, Speaking) = (true, null);
        if (speaker != null)
            speaker.Speech = 0;
        if (CharacterManager.player.Alive() is not { } hero)
            return false;
        ModelRenderer.FindNear(ThirdCamera.FootOf(hero), Earshot, near); // whoever cheers is seen elsewhere than they stand
        near.RemoveAll(static body => body.GetComponent<NPCMotion>() == null && !IsUp(body.GetComponent<CharacterState>()));
        if (SceneBaseManager.instance.Alive()?.bossCs.Alive()?.GetComponent<ModelRenderer>() is { } boss && IsUp(boss.GetComponent<CharacterState>()) && !near.Contains(boss))
            near.Add(boss); // large ones are heard from further away
        foreach (var body in listened)
        {
            if (body != null && !near.Contains(body))
                Leave(body);
        }

        var last = speaker;
        speaker = near.Find(body => IsCalled(body, ModelView.NameOf(who.Model))) ?? Call(who, hero);
        if (speaker != last)
            before = last.Alive() ?? (speaker.Alive()?.Object == hero ? Host(hero) : null);
        if (speaker == null)
            return false;
        if (ThirdCamera.IsAmongPeople && (speaker.Object == hero ? before : speaker).Alive() is { } other)
            hero.Rotation = TalkPlace.Towards(default, TalkPlace.Open((other.Foot - hero.Position) with { Y = 0 }));
        foreach (var body in near)
            (body.Bearing, body.HasHandsFree) = (IsSeated(body) ? null : Attending, ThirdCamera.IsAmongPeople || body.GetComponent<WornGear>() == null); // heroes are seen with their weapon from a fight's beginning to its end
        LookAt(null, isFirst ? 0 : Noticing);
        Speaking = speaker;
        return true;
    }

    /// <summary>The picture goes to whoever speaks now; or to all, if a guest who has been calmed sees them around him.</summary>
    public void Show(bool isFirst, bool isQuiet, bool isOfAll, bool isDeed)
    {
        if (ThirdCamera.instance.Alive() is not { } camera)
            return;
        var isAround = isOfAll && !isFirst && speaker != null && speaker == SceneBaseManager.instance.Alive()?.Risen;
        camera.Listen(isAround ? null : speaker, isAround ? null : Listener, isFirst, isQuiet, isDeed);
        camera.CutsToTalk |= isAround;
    }

    /// <summary>What is said now.</summary>
    public void Begin(SpokenLine line, bool isQuiet)
    {
        cadence.Begin(line, this.isQuiet = isQuiet, speaker.Alive());
        if (speaker.Alive() is not { } teller || ThirdCamera.instance.Alive() is not { } camera)
            return;
        if (Listening.Contains(done.GetValueOrDefault(teller)))
            teller.StopActing(); // whoever has an answer ponders no more
        // Who looks for words finds them above, and then looks at whom they are for.
        var aside = Maths.RightOf(camera.IntoPicture) * Looks.Range(-1f, 1f);
        teller.Gaze = teller.Face + (Vector3.UnitY * Upwards + aside - camera.IntoPicture) * Far;
        glances.Add((Time.RealSeconds + Finding, teller, FaceOf(Listener, teller)));
    }

    /// <summary>Something the speaker shows, or nothing.</summary>
    public void Hold(string thing)
    {
        held.Alive()?.Leave();
        hands.Alive()?.LetGo();
        (held, hands) = (null, null);
        if (thing != OnParade.Boot)
            parade.Alive()?.GoOn();
        else if (parade.Alive() is { } marching)
            marching.Salute();
        else if (speaker.Alive() is { } guard && ThirdCamera.instance.Alive() is { } camera)
            parade = OnParade.Begin(guard, camera.IntoPicture);
        if (thing == HandInHand.Chain && speaker.Alive() is { } link)
            hands = HandInHand.Begin(link, near);
        else if (thing.Length > 0 && thing != OnParade.Boot && speaker.Alive() is { } by)
            held = Held.Show(thing, by);
    }

    /// <summary>The speaker's hands go along with a sentence, and the others with them.</summary>
    /// <param name="gestures">The one that fits best, then others in place of what they can't do, or have just done.</param>
    /// <param name="hold">So long the words are still heard.</param>
    /// <param name="isPoint">It is the one to wonder at.</param>
    /// <returns>What they do.</returns>
    public string Tell(string[] gestures, float hold, bool isPoint)
    {
        var (now, listener) = (Time.RealSeconds, Listener);
        var gesture = gestures[0];
        if (speaker.Alive() is { } teller)
        {
            gesture = gestures.FirstOrDefault(one => one != done.GetValueOrDefault(teller) && teller.Model.Alive()?.Clip(one) is not null) ?? gesture;
            (sight, seenAt) = (SightOf(gesture, teller), now);
            Act(teller, gesture, hold);
        }

        if (gesture == "give" && listener != null && speaker.Alive() is { } giver
            && (listener == SceneBaseManager.instance.Alive()?.Risen || Vector3.Distance(giver.Foot, listener.Foot) < ArmsLength))
            held.Alive()?.Give(listener);
        var (meant, other) = Answers.GetValueOrDefault(gesture, ("nod", "lean"));
        if (gesture == "wave" && listener != null && listener == SceneBaseManager.instance.Alive()?.Risen)
        {
            for (var i = 0; i < near.Count; i++) // a guest who has been calmed is greeted by everybody, one after the other, and waves back
            {
                near[i].HasHandsFree = true; // one waves with a hand, and not with a sword
                answers.Add((now + Looking + (near[i] == listener ? near.Count : i) * NextNotices * 2, near[i], gesture, 1));
            }

            Benches.Greet();
            return gesture;
        }

        if (listener != null)
            answers.Add((now + Answering, listener, isPoint && meant == "nod" ? "wonder" : meant, meant == "take" ? 1 : Small));
        if (isPoint && Next(listener) is { } third)
            answers.Add((now + Joining, third, other, Small));
        return gesture;
    }

    /// <summary>Everything has been said, and nobody goes on: now one of them stirs, now another.</summary>
    public void Wait()
    {
        var other = Next(Listener) ?? Listener;
        if (turn % 2 == 0 && speaker.Alive() is { } teller)
            teller.Act("muse", share: Small);
        else if (other != null)
            answers.Add((Time.RealSeconds, other, turn % 4 == 1 ? "wait" : "ponder", 1));
    }

    /// <summary>A gesture of whom one looks at. They bend less where it would take the face out of the picture, or turn it away.</summary>
    private void Act(ModelRenderer who, string gesture, float hold)
    {
        if (who.Model.Alive() is not { } body || body.Clip(gesture) is not { } clip)
            return;
        var (way, turn) = body.MovesFace(clip);
        var bends = Math.Min(1, Math.Min(FaceGoes * body.Plain.High.Y / Math.Max(way, 0.01f), (Stuck.WornBy(who).Any() ? TurnsUnderBrim : FaceTurns) / Math.Max(turn, 0.01f)));
        who.Act(gesture, at: gesture == "point" ? sight : null, hold: Moving.Contains(gesture) ? 0 : Math.Clamp(hold - clip.Length, 0, isQuiet ? LongestQuietly : LongestHold), share: body.Skeleton.HasBow && !who.HasHandsFree ? WithBow : 1, bends: bends);
        done[who] = gesture;
    }

    /// <summary>Each frame: eyes go where somebody points and come back, and answers come when it is their turn.</summary>
    /// <param name="heard">So long the line has been heard.</param>
    /// <param name="mouth">How far the speaker's is open.</param>
    /// <param name="mood">What the speaker feels: see <see cref="Mien"/>.</param>
    public void Follow(float heard, float mouth, string mood)
    {
        if (cadence.Follow(heard, speaker.Alive(), Listener, near) && speaker.Alive() is { IsActing: false } teller)
            Act(teller, Array.Find(Going, one => one != done.GetValueOrDefault(teller))!, 0); // a long sentence has room for more than its own gesture
        Feels = mood;
        var (own, others) = (Mien.Named(mood), Mien.Named(Shared.GetValueOrDefault(mood, "")));
        foreach (var body in near)
        {
            if (body != null)
                body.Mien = body.Mien.Towards(body == speaker ? own : others, 1 - MathF.Exp(-Changes * Time.RealDelta));
        }

        if (speaker != null)
            speaker.Speech = Maths.MoveTowards(speaker.Speech, mouth, Time.RealDelta / Lips);
        var now = Time.RealSeconds;
        var isAway = sight is not null && now - seenAt is > Looking and < Looked;
        if (isAway != areEyesAway)
            LookAt(isAway ? sight : null, 0);
        areEyesAway = isAway;
        for (var i = glances.Count - 1; i >= 0; i--)
        {
            var (at, who, there) = glances[i];
            if (at > now)
                continue;
            glances.RemoveAt(i);
            if (who != null)
                who.Gaze = there;
        }

        for (var i = answers.Count - 1; i >= 0; i--)
        {
            var (at, who, how, share) = answers[i];
            if (at > now)
                continue;
            answers.RemoveAt(i);
            if (who == null || who == speaker)
                continue;
            if (Listening.Contains(how) && (how == done.GetValueOrDefault(who) || near.Exists(one => one != who && one.IsActing && done.GetValueOrDefault(one) == how)))
                how = Array.Find(Listening, one => !done.ContainsValue(one)) ?? how;
            if (!who.Act(how, share: share))
                who.Act(how = "nod", share: share);
            done[who] = how;
        }
    }

    /// <summary>Whom the speaker means: a guest who has just been calmed, who spoke before, or the player's hero.</summary>
    private ModelRenderer? Listener => SceneBaseManager.instance.Alive()?.Risen is { } guest && guest != speaker ? guest : before.Alive() ?? (CharacterManager.player.Alive()?.GetComponent<ModelRenderer>() is { } hero && hero != speaker ? hero : null);

    /// <summary>Somebody else who stands with them; each time another one.</summary>
    private ModelRenderer? Next(ModelRenderer? listener)
    {
        turn++;
        for (var i = 0; i < near.Count; i++)
        {
            if (near[(turn + i) % near.Count].Alive() is { } other && other != speaker && other != listener && speaker.Alive() is { } teller
                && Vector3.Distance(other.Foot, teller.Foot) < Circle)
                return other;
        }

        return null;
    }

    /// <summary>Where a gesture leads one's eyes. What is far away lies before the picture, on the side of the hand that points: it never crosses a face.</summary>
    private static Vector3? SightOf(string gesture, ModelRenderer teller)
    {
        if (ThirdCamera.instance.Alive() is not { } camera)
            return null;
        var right = Maths.RightOf(camera.IntoPicture);
        var side = teller.Model.Alive() is { IsLeftHanded: true } ? right : -right;
        return gesture switch
        {
            "point" => teller.Foot + (side - camera.IntoPicture * 0.7f) * Far + Vector3.UnitY * High,
            "sky" => teller.Foot + (side * 0.2f - camera.IntoPicture) * Above + Vector3.UnitY * Above,
            "floor" => teller.Foot + teller.Object.Forward * AtFeet,
            _ => null,
        };
    }

    /// <summary>All look at who speaks, who looks at whom they mean; or all at something. The speaker first.</summary>
    /// <param name="after">How late the first listener notices.</param>
    private void LookAt(Vector3? there, float after)
    {
        var (partner, now) = (Listener, Time.RealSeconds);
        glances.Clear();
        foreach (var body in near)
        {
            if (body == null)
                continue;
            var goal = body == speaker && there?.Y < body.Face.Y ? UpFrom(body) : there ?? FaceOf(body != speaker ? speaker : partner, body);
            if (body == speaker || after == 0 && there is null && body.Gaze is null)
                body.Gaze = goal;
            else
                glances.Add((now + after + glances.Count * NextNotices, body, goal));
        }
    }

    /// <summary>Who shows the ground bends over it already, and looks up at the player from there: else one would only see a hat.</summary>
    private static Vector3? UpFrom(ModelRenderer body) => ThirdCamera.instance.Alive() is { } camera ? body.Face + (Vector3.UnitY - camera.IntoPicture) * Far : null;

    /// <summary>Who looks at somebody looks a little past them, towards the player, and never quite down to small ones or back to who stands behind: one sees their eyes.</summary>
    private static Vector3? FaceOf(ModelRenderer? who, ModelRenderer by)
    {
        if (who.Alive()?.Face is not { } face || ThirdCamera.instance.Alive() is not { } camera)
            return null;
        var behind = Math.Max(Vector3.Dot(face - by.Foot, camera.IntoPicture), 0);
        return face with { Y = (face.Y + by.Face.Y) / 2 } - camera.IntoPicture * (behind + Cheat);
    }

    /// <summary>Whoever has changed their looks in a fight is still themselves.</summary>
    private static bool IsCalled(ModelRenderer body, string name) => body.Model.Alive()?.Name == name || body.GetComponent<CharacterState>()?.GetMobaName() == name;

    /// <summary>Everybody goes back to what they were at.</summary>
    public void End()
    {
        Rest();
        Hold("");
        (speaker, before, IsTalking, Speaking, Feels) = (null, null, false, null, "");
        ThirdCamera.instance.Alive()?.Listen(null, null, isFirst: true, isQuiet: false, isDeed: false);
        if (ThirdCamera.IsAmongPeople)
            ThirdCamera.instance.Alive()?.Cut(); // back behind the hero it would pass through who has just talked
        if (visitors.Count > 0 && ThirdCamera.instance.Alive() is { } camera)
            camera.Partners = [];
        foreach (var visitor in visitors)
            visitor.Alive()?.Leave();
        visitors.Clear();
    }

    /// <summary>Whom the player's hero has come to talk to, if the hero begins.</summary>
    private ModelRenderer? Host(SceneObject hero) => ThirdCamera.IsAmongPeople && ThirdCamera.Speaker().Alive()?.GetComponent<ModelRenderer>() is { } host ? host
        : near.Where(body => body.Object != hero).MinBy(body => Vector3.Distance(body.Foot, hero.Position));

    /// <summary>They stand at the other side of whom the player talks to.</summary>
    private ModelRenderer? Call(Speaker who, SceneObject hero)
    {
        if (!ThirdCamera.IsAmongPeople || near.Where(static body => body.GetComponent<NPCMotion>() != null).MinBy(body => Vector3.Distance(body.Foot, hero.Position)) is not { } host
            || TalkPlace.Beside(host.Foot, hero.Position, [hero.Position, .. near.Where(body => body != host).Select(static body => body.Foot)]) is not { } place
            || Visitor.Come(who.Model, place, hero.Position) is not { } visitor)
            return null;
        visitors.Add(visitor);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.Partners = [.. camera.Partners, visitor.Object];
        near.Add(visitor.Looks);
        return visitor.Looks;
    }

    private static bool IsSeated(ModelRenderer body) => body.GetComponent<CharacterState>() is { pm.isRiding: true };

    private static bool IsUp(CharacterState? unit) => unit != null && (!unit.isDie || SceneBaseManager.HasRisen(unit));

    private void Rest()
    {
        cadence.End();
        foreach (var body in near)
        {
            if (body != null)
                Leave(body);
        }

        near.Clear();
        answers.Clear();
        glances.Clear();
        done.Clear();
        (sight, areEyesAway) = (null, false);
    }

    private static void Leave(ModelRenderer body) =>
        (body.Bears, body.Gaze, body.Bearing, body.HasHandsFree, body.Speech, body.Mien) = (default, null, null, ThirdCamera.IsAmongPeople && body.Object == CharacterManager.player, 0, default);
}
