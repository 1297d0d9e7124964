using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Bodies go along with a line, under their gestures: who says it draws breath, beats the words that count, and rests; who listens takes
/// it in a moment later. No two moments are alike.
/// </summary>
internal sealed class Cadence
{
    /// <summary>Who is about to speak rises with their breath, by so many degrees.</summary>
    private const float Breath = -7;

    /// <summary>Nobody holds their breath for longer.</summary>
    private const float Held = 0.9f;

    /// <summary>Who listens takes in a word, or what has been said, so long after it; each a little later than the last.</summary>
    private const float Late = 0.18f, Later = 0.16f;

    /// <summary>From this force on a word makes others start.</summary>
    private const float Loud = 1.2f;

    /// <summary>What is said quietly moves bodies so much less; so does a hat left by a fight, which would sink over the eyes.</summary>
    private const float Quiet = 0.45f, UnderBrim = 0.4f;

    /// <summary>A bearing lasts that long while its body speaks, and while it doesn't.</summary>
    private static readonly (float Least, float Most) Speaking = (0.7f, 1.5f), Listening = (1, 2.4f);

    /// <summary>How far a new bearing leans, turns aside and shifts the weight, at most.</summary>
    private static readonly Vector3 Furthest = new(3, 7, 1);

    private readonly List<(float At, ModelRenderer Who, float Force)> beats = [];
    private readonly Dictionary<ModelRenderer, float> changes = [];
    private SpokenLine? line;
    private int beaten, heard;
    private float share;

    /// <summary>A new line: the speaker draws breath.</summary>
    public void Begin(SpokenLine said, bool isQuiet, ModelRenderer? speaker)
    {
        (line, beaten, heard, share) = (said, 0, 0, isQuiet ? Quiet : 1);
        beats.Clear();
        if (speaker == null)
            return;
        speaker.Bears = speaker.Bears with { X = Breath * share * ShareOf(speaker), Y = 0 };
        changes[speaker] = Time.RealSeconds + Held; // or until the first word
    }

    /// <param name="seconds">So long the line has been heard.</param>
    /// <param name="listener">Whom it is said to.</param>
    /// <returns>A word has come that hands may go along with.</returns>
    public bool Follow(float seconds, ModelRenderer? speaker, ModelRenderer? listener, List<ModelRenderer> near)
    {
        if (line == null)
            return false;
        var (now, before) = (Time.RealSeconds, beaten);
        for (; beaten < line.Stresses.Count && line.Stresses[beaten].At <= seconds; beaten++)
        {
            var force = line.Stresses[beaten].Force;
            if (speaker != null)
            {
                speaker.Beat(force * share * ShareOf(speaker));
                changes[speaker] = MathF.Min(changes.GetValueOrDefault(speaker), now + Late);
            }

            if (force >= Loud && share == 1)
                Answer(near, speaker, -force / 2);
        }

        for (; heard < line.Sentences.Count && line.Ended(heard) <= seconds; heard++)
        {
            if (listener != null && line.Sentences[heard].Mark != '?')
                beats.AddRange([(now + Late, listener, share), (now + Late + 0.34f, listener, share * 0.6f)]);
        }

        for (var i = beats.Count - 1; i >= 0; i--)
        {
            var (at, who, force) = beats[i];
            if (at > now)
                continue;
            beats.RemoveAt(i);
            if (who == null || who == speaker)
                continue;
            who.Beat(force * ShareOf(who));
            if (force < 0)
                who.ShutEyes();
        }

        foreach (var body in near)
        {
            if (body != null && changes.GetValueOrDefault(body) <= now)
                Change(body, body == speaker && seconds < line.Begins(line.Sentences.Count) ? Speaking : Listening);
        }

        return beaten > before && share == 1;
    }

    public void End()
    {
        changes.Clear();
        beats.Clear();
        line = null;
    }

    private void Answer(List<ModelRenderer> near, ModelRenderer? speaker, float force)
    {
        var at = Time.RealSeconds + Late;
        foreach (var body in near)
        {
            if (body != speaker)
                beats.Add((at += Later * Looks.Value, body, force));
        }
    }

    /// <summary>Weight goes over to the other foot, and the head with it.</summary>
    private void Change(ModelRenderer body, (float Least, float Most) lasts)
    {
        var side = body.Bears.Z > 0 ? -1 : 1;
        var turn = Looks.Range(-1f, 1f);
        if (MathF.Abs(turn) > 0.5f)
            body.ShutEyes();
        body.Bears = Furthest * new Vector3(Looks.Range(-1f, 1f), turn, side * Looks.Range(0.4f, 1)) * share * ShareOf(body);
        changes[body] = Time.RealSeconds + Looks.Range(lasts.Least, lasts.Most);
    }

    private static float ShareOf(ModelRenderer body) => Stuck.WornBy(body).Any() ? UnderBrim : 1;
}
