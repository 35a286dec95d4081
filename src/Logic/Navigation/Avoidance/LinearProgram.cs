using System;
using System.Collections.Generic;

namespace RVO;

/// <summary>
/// Finds the velocity that all lines (<see cref="Line"/>) allow and that is nearest to the preferred one. If the lines leave none, finds
/// the velocity that violates them least.
/// </summary>
internal static class LinearProgram
{
    /// <summary>
    /// Finds the best velocity on one line, within the maximum speed and the limits of the lines before it. The best one is the nearest to
    /// <paramref name="optVelocity"/>. If <paramref name="directionOpt"/> is true, it is the one that goes furthest in the direction of
    /// <paramref name="optVelocity"/>. Returns false if there is none.
    /// </summary>
    private static bool SolveOnLine(
        List<Line> lines,
        int lineNo,
        double radiusSq,
        Vector2 optVelocity,
        bool directionOpt,
        ref Vector2 result
    )
    {
        Line line = lines[lineNo];
        double dotProduct = line.point * line.direction;
        double discriminant = RVOMath.sqr(dotProduct) + radiusSq - RVOMath.absSq(line.point);
        if (discriminant < 0.0)
            return false;

        double sqrtDiscriminant = Math.Sqrt(discriminant);
        double tLeft = -dotProduct - sqrtDiscriminant;
        double tRight = -dotProduct + sqrtDiscriminant;

        for (int i = 0; i < lineNo; i++)
        {
            Line other = lines[i];
            double denominator = RVOMath.det(line.direction, other.direction);
            double numerator = RVOMath.det(other.direction, line.point - other.point);
            if (RVOMath.equalsToZero(denominator))
            {
                if (numerator < 0.0)
                    return false;
                continue;
            }

            double t = numerator / denominator;
            if (denominator >= 0.0)
                tRight = Math.Min(tRight, t);
            else
                tLeft = Math.Max(tLeft, t);
            if (tLeft > tRight)
                return false;
        }

        double best;
        if (directionOpt)
        {
            best = optVelocity * line.direction > 0.0 ? tRight : tLeft;
        }
        else
        {
            best = line.direction * (optVelocity - line.point);
            if (best < tLeft)
                best = tLeft;
            else if (best > tRight)
                best = tRight;
        }
        result = line.point + best * line.direction;
        return true;
    }

    /// <summary>
    /// Applies the lines one after another. Returns the index of the first line that leaves no allowed velocity, or the number of lines if
    /// <paramref name="result"/> satisfies all.
    /// </summary>
    public static int Solve(List<Line> lines, double radius, double radiusSq, Vector2 optVelocity, bool directionOpt, ref Vector2 result)
    {
        if (directionOpt)
            result = optVelocity * radius;
        else if (RVOMath.absSq(optVelocity) > radiusSq)
            result = RVOMath.normalize(optVelocity) * radius;
        else
            result = optVelocity;

        for (int i = 0; i < lines.Count; i++)
        {
            if (RVOMath.det(lines[i].direction, lines[i].point - result) > 0.0)
            {
                Vector2 before = result;
                if (!SolveOnLine(lines, i, radiusSq, optVelocity, directionOpt, ref result))
                {
                    result = before;
                    return i;
                }
            }
        }
        return lines.Count;
    }

    /// <summary>
    /// Called when <see cref="Solve"/> has failed at <paramref name="beginLine"/>. Finds the velocity that violates the lines of other
    /// agents least. The lines of obstacles, which come first, are always kept.
    /// </summary>
    public static void SolveLeastBad(
        List<Line> lines,
        int numObstLines,
        int beginLine,
        double radius,
        List<Line> projLines,
        ref Vector2 result
    )
    {
        double distance = 0.0;
        for (int i = beginLine; i < lines.Count; i++)
        {
            Line line = lines[i];
            if (!(RVOMath.det(line.direction, line.point - result) > distance))
                continue;

            projLines.Clear();
            for (int j = 0; j < numObstLines; j++)
                projLines.Add(lines[j]);
            for (int j = numObstLines; j < i; j++)
            {
                Line other = lines[j];
                double determinant = RVOMath.det(line.direction, other.direction);
                Vector2 point;
                if (RVOMath.equalsToZero(determinant))
                {
                    if (line.direction * other.direction > 0.0)
                        continue;
                    point = 0.5 * (line.point + other.point);
                }
                else
                {
                    point = line.point + RVOMath.det(other.direction, line.point - other.point) / determinant * line.direction;
                }
                projLines.Add(new Line(RVOMath.normalize(other.direction - line.direction), point));
            }

            Vector2 before = result;
            // `result` already satisfies all of `projLines`, so there is a solution. If rounding errors hide it, keep `result`.
            if (
                Solve(projLines, radius, radius * radius, new Vector2(-line.direction.y_, line.direction.x_), true, ref result)
                < projLines.Count
            )
                result = before;
            distance = RVOMath.det(line.direction, line.point - result);
        }
    }
}
