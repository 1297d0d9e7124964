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

    /// <summary>Somebody begins to speak; who isn't there is only heard.</summary>
    /// <param name="model">Their unit.</param>
    public void Hear(string model)
    {
        Rest();
        IsTalking = true;
        if (CharacterManager.player.Alive() is not { } hero)
            return;
        ModelRenderer.FindNear(hero.Position, Earshot, near);
        near.RemoveAll(static body => body.GetComponent<NPCMotion>() == null && body.GetComponent<CharacterState>() is not { isDie: false });
        var last = speaker;
        speaker = near.Find(body => body.Model.Alive()?.Name is { } name && name == ModelView.NameOf(model));
        if (speaker != last)
            before = last;
        if (speaker == null)
            return;
        var partner = before.Alive() ?? hero.GetComponent<ModelRenderer>();
        foreach (var body in near)
            body.Gaze = (body != speaker ? speaker : partner == speaker ? null : partner).Alive()?.Face;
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
        (speaker, before, IsTalking) = (null, null, false);
    }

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
