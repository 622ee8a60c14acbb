#pragma once

struct Database;

/** Brings as much of the user's own work as can still be read from a damaged library into one that
    has only the factory's content, and queues it for the web service. */
void rescueUserContent (Database& damaged, Database& fresh);
