using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever stands by while people talk: one tells it with their hands, the others look at them and answer in their own way.</summary>
internal sealed class Company
{
    private const float Earshot = 4.5f;

    private readonly List<ModelRenderer> near = [];
    private readonly List<Visitor> visitors = [];
    private ModelRenderer? speaker, before;

    /// <summary>Until it ends, eyes belong to the talk.</summary>
    public static bool IsTalking { get; private set; }

    /// <summary>Who speaks stands in the picture: it needs no room for their portrait.</summary>
    public static bool IsSpeakerSeen => Speaking != null;

    /// <summary>Whom one hears and sees; null while only a voice speaks.</summary>
    public static ModelRenderer? Speaking { get; private set; }

    /// <summary>Somebody begins to speak. In town who isn't there comes over for it, elsewhere they are only heard.</summary>
    /// <returns>Whether one sees them.</returns>
    public bool Hear(Speaker who)
    {
        Rest();
        (IsTalking, Speaking) = (true, null);
        if (CharacterManager.player.Alive() is not { } hero)
            return false;
        ModelRenderer.FindNear(hero.Position, Earshot, near);
        near.RemoveAll(static body => body.GetComponent<NPCMotion>() == null && !IsUp(body.GetComponent<CharacterState>()));
        if (SceneBaseManager.instance.Alive()?.bossCs.Alive()?.GetComponent<ModelRenderer>() is { } boss && IsUp(boss.GetComponent<CharacterState>()) && !near.Contains(boss))
            near.Add(boss); // large ones are heard from further away
        var last = speaker;
        speaker = near.Find(body => body.Model.Alive()?.Name is { } name && name == ModelView.NameOf(who.Model)) ?? Call(who, hero);
        if (speaker != last)
            before = last;
        if (speaker == null)
            return false;
        if (ThirdCamera.IsAmongPeople && (speaker.Object == hero ? before : speaker).Alive() is { } other)
            hero.Rotation = TalkPlace.Towards(default, TalkPlace.Open((other.Foot - hero.Position) with { Y = 0 }));
        var partner = before.Alive() ?? hero.GetComponent<ModelRenderer>();
        foreach (var body in near)
            body.Gaze = (body != speaker ? speaker : partner == speaker ? null : partner).Alive()?.Face;
        Speaking = speaker;
        return true;
    }

    /// <summary>The speaker's hands go along.</summary>
    public void Tell(string gesture) => speaker.Alive()?.Act(gesture);

    /// <summary>The line has been said: who was meant answers first.</summary>
    public void Answer(string gesture)
    {
        var hero = CharacterManager.player.Alive()?.GetComponent<ModelRenderer>();
        if (speaker != null && (hero != speaker ? hero : before).Alive() is { } listener)
            listener.Act(gesture);
    }

    /// <summary>Everybody goes back to what they were at.</summary>
    public void End()
    {
        Rest();
        (speaker, before, IsTalking, Speaking) = (null, null, false, null);
        if (visitors.Count > 0 && ThirdCamera.instance.Alive() is { } camera)
            camera.Partners = [];
        foreach (var visitor in visitors)
            visitor.Alive()?.Leave();
        visitors.Clear();
    }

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

    private static bool IsUp(CharacterState? unit) => unit != null && (!unit.isDie || SceneBaseManager.instance.Alive()?.HasLastWords(unit) == true);

    private void Rest()
    {
        foreach (var body in near)
        {
            if (body != null)
                body.Gaze = null;
        }

        near.Clear();
    }
}
