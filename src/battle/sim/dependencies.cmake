# A battle is the same on every machine: no processor may join a multiplication and an addition on its own terms.
target_compile_options(client_battle_sim PRIVATE -ffp-contract=off)
