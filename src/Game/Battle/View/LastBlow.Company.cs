using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody is glad alone: as soon as he is beaten friends come running into the picture, to where they hide nobody.
internal sealed partial class LastBlow
{
    /// <summary>So soon after it they are on their way, one after the other, so many paces in a second.</summary>
    private const float SetsOff = 0.12f, NextSetsOff = 0.16f, RunsAt = 6;

    /// <summary>They begin so far beyond the picture's edge, one after the other, and stop so far beside the hero and each other, a little further back: beside the guest stand his last words, and what he had with him.</summary>
    private const float BeyondEdge = 0.6f, Apart = 0.75f, FurtherBack = 0.5f;

    /// <summary>Degrees beside the player at which they look, towards him.</summary>
    private const float FriendsAside = 35;

    private static readonly string[] Joys = ["hurray", "jig"];

    private readonly List<(CharacterState Friend, ModelRenderer Body, Vector3 From, Vector3 To)> company = [];
    private bool hasCompany;

    private float ComesAt => Swing + (deed != null ? 0 : Halt) + SetsOff;

    private void CallFriends(ThirdCamera camera, SceneBaseManager scene)
    {
        hasCompany = true;
        var into = camera.IntoPicture;
        foreach (var friend in scene.Winners().Where(one => one != hero).Take(Joys.Length))
        {
            if (friend.GetComponent<ModelRenderer>() is not { Model: not null } body)
                continue;
            var to = stand with { Y = ground.Y } + (into * FurtherBack - way * Apart) * (company.Count + 1);
            if (Navigation.Surface is { } floor && !floor.Contains(to))
                continue; // at its edge they would all stand in each other
            company.Add((friend, body, camera.BesideFall(to, -way, BeyondEdge + Apart * company.Count), to));
            seen.Add(to - way * (Apart / 2)); // their weapons may reach out of it
            camera.LetIntoFall(friend.Object);
        }

        if (company.Count > 0)
            camera.FrameFall([.. seen], false, shot.IsFlat ? FlatHeight : shot.IsChop ? ChopHeight : Height);
    }

    private void DrawFriends(ThirdCamera camera)
    {
        for (var i = 0; i < company.Count; i++)
        {
            var (friend, body, from, to) = company[i];
            if (friend.Alive() == null || body.Alive() == null || bodies.Alive() == null)
                continue;
            var (since, runs) = (age - ComesAt - i * NextSetsOff, Vector3.Distance(from, to) / RunsAt);
            bodies!.LeapForFall(friend, Vector3.Lerp(from, to, Math.Clamp(since / runs, 0, 1)));
            if (body.Model!.Clip(since < runs ? "run" : Joys[i]) is { } does)
                body.Staged = (does, Math.Max(0, since < runs ? since : since - runs) % does.Length);
            Turn(body, from == to ? way : to - from, since < runs ? 90 : FriendsAside, camera);
            body.Mien = Mien.Named("beaming");
        }
    }

    private void LetFriendsGo()
    {
        foreach (var (_, body, _, _) in company)
        {
            if (body.Alive() != null)
                (body.Staged, body.Turned, body.Mien) = (null, 0, default);
        }

        company.Clear();
    }
}
