using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever stands by while people talk: one tells it with their hands, the others look at them and answer in their own way.</summary>
internal sealed class Company
{
    private const float Earshot = 4.5f;

    private readonly List<ModelRenderer> near = [];
    private ModelRenderer? speaker, before;

    /// <summary>Until it ends, eyes belong to the talk.</summary>
    public static bool IsTalking { get; private set; }

    /// <summary>Who is speaking, if they stand there.</summary>
    public static ModelRenderer? Speaking { get; private set; }

    /// <summary>Somebody begins to speak; who isn't there is only heard.</summary>
    /// <param name="model">Their unit.</param>
    public void Hear(string model)
    {
        Rest();
        (IsTalking, Speaking) = (true, null);
        if (CharacterManager.player.Alive() is not { } hero)
            return;
        ModelRenderer.FindNear(hero.Position, Earshot, near);
        near.RemoveAll(static body => body.GetComponent<NPCMotion>() == null && body.GetComponent<CharacterState>() is not { isDie: false } && !IsLying(body));
        var last = speaker;
        speaker = near.Find(body => body.Model.Alive()?.Name is { } name && name == ModelView.NameOf(model));
        if (speaker != last)
            before = last;
        Speaking = speaker;
        if (speaker == null)
            return;
        var partner = before.Alive() ?? hero.GetComponent<ModelRenderer>();
        foreach (var body in near.Where(static body => !IsLying(body)))
            body.Gaze = (body != speaker ? speaker : partner == speaker ? null : partner).Alive()?.Face;
    }

    /// <summary>The speaker's hands go along.</summary>
    public void Tell(string gesture)
    {
        if (speaker != null && !IsLying(speaker))
            speaker.Act(gesture);
    }

    /// <summary>The line has been said: who was meant answers first.</summary>
    public void Answer(string gesture)
    {
        var hero = CharacterManager.player.Alive()?.GetComponent<ModelRenderer>();
        if (speaker != null && (hero != speaker ? hero : before).Alive() is { } listener && !IsLying(listener))
            listener.Act(gesture);
    }

    /// <summary>Everybody goes back to what they were at.</summary>
    public void End()
    {
        Rest();
        (speaker, before, IsTalking, Speaking) = (null, null, false, null);
    }

    /// <summary>A boss who has been calmed speaks his last words as he lies there.</summary>
    private static bool IsLying(ModelRenderer body) => body.GetComponent<CharacterState>() is { isDie: true, state: Modestatus.Boss };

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
